-- The start screen. Its large button closes it and fires ("Game", "GO_TO_HUB").
local Start = Panel "UIPanelStart"

function Start:Awake()
  self:SetText("Version", CS.Patcher.ins and CS.Patcher.ins:GetVersion() or EngineApi.Application.version)
  self:OnClick("PlayButton/Pulse/Play", function()
    self:Close(function() Events.fire("Game", "GO_TO_HUB") end)
  end)
  self:OnClick("Corner/Settings", function() Panels.open("UIPanelSettings2", Layer.Menu) end)
  self:OnClick("Leave/Quit", self.Back)
end

function Start:Back()
  Dialogs.confirm_quit()
  return false
end
