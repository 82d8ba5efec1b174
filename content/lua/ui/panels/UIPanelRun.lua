local Run = Panel "UIPanelRun"

-- Seconds between the finish and the results.
local CELEBRATION_DURATION = 2.3

function Run:Awake()
  self:OnClick("Settings/Button", TimeTrial.Pause)
  self:Listen("TimeTrial", "TARGET_TIME", function(_, stars, time)
    self:SetText("Goal", Translate("{0} until {1}", ("★"):rep(stars), time))
  end)
  self:Listen("TimeTrial", "FINISHED", function(_, on_done)
    self:Get("Goal"):SetActive(false)
    self:After(CELEBRATION_DURATION, on_done)
  end)
end
