local Run = Panel "UIPanelRun"

-- Seconds for celebrating the finish before the results are shown.
local CHEERS = 2.3

function Run:Awake()
  self:OnClick("Settings/Key", Trial.Pause)
  self:Listen("Trial", "GOAL", function(_, stars, time)
    self:SetText("Goal", Utils.GetLangWords("{0} until {1}", ("★"):rep(stars), time))
  end)
  self:Listen("Trial", "FINISHED", function(_, go_on)
    self:Get("Goal"):SetActive(false)
    self:After(CHEERS, go_on)
  end)
end
