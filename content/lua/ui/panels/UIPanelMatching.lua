local Matching = Panel "UIPanelMatching"

function Matching:Awake()
  self:OnClick("Bar/Cancel", self.Back)
  self:Listen("Rooms", "FOUND", self.Close)
  self:Listen("Online", "LEFT", self.Close)
end

function Matching:Back()
  Rpc.ask("room.cancel", {})
  self:Close()
end
