local Matching = Panel "UIPanelMatching"

Matching.goes_along = true

function Matching:Awake()
  self:OnClick("Bar/Cancel", self.Back)
  self:Listen("Rooms", "FOUND", self.Close)
  self:Listen("Online", "LEFT", self.GiveUp)
end

function Matching:Back()
  Rpc.ask("room.cancel", {})
  self:GiveUp()
end

-- After a match there is nothing to stay for.
function Matching:GiveUp()
  self:Close(function()
    if EngineApi.SceneManager.activeScene.name == "GameLobby" then
      Events.fire("Game", "LEAVE_MATCH")
    end
  end)
end
