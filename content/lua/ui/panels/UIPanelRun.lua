local Run = Panel "UIPanelRun"

function Run:Awake()
  self:OnClick("Settings/Key", Trial.Pause)
  self:Listen("Trial", "GOAL", function(_, stars, seconds)
    self:SetText("Goal", Utils.GetLangWords("{0} until {1}", ("★"):rep(stars), ("%d:%02d"):format(math.floor(seconds / 60), seconds % 60)))
  end)
end
