local TimeTrialPanel = Panel "UIPanelTimeTrial"

-- Seconds between the finish and the results.
local CELEBRATION_DURATION = 2.3

function TimeTrialPanel:Awake()
  self:OnClick("Settings/Button", TimeTrial.pause)
  self:Listen("TimeTrial", "TARGET_TIME", function(_, stars, time)
    self:SetText("TargetTime", Translate("{0} until {1}", ("★"):rep(stars), time))
  end)
  self:Listen("TimeTrial", "CELEBRATE", function(_, on_done)
    self:Get("TargetTime"):SetActive(false)
    self:After(CELEBRATION_DURATION, on_done)
  end)
end
