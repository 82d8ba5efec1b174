local Run = Panel "UIPanelRun"

-- Seconds for celebrating the finish before the results are shown.
local CHEERS = 2.3

function Run:Awake()
  self:OnClick("Settings/Key", TimeTrial.Pause)
  self:Listen("TimeTrial", "TARGET_TIME", function(_, stars, time)
    self:SetText("Goal", Utils.GetLangWords("{0} until {1}", ("★"):rep(stars), time))
  end)
  self:Listen("TimeTrial", "FINISHED", function(_, go_on)
    self:Get("Goal"):SetActive(false)
    self:After(CHEERS, go_on)
  end)
end
