-- Shows for whom the player waits. See net/wish.lua.
local Matching = Panel "UIPanelMatching"

function Matching:Awake()
  self:OnClick("Bar/Cancel", Wish.cancel)
end

function Matching:Open(text)
  self:Say("Bar/Text", text)
end

function Matching:Back()
  Wish.cancel()
end
