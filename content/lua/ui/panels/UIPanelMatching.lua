-- Shows for whom the player waits. See net/match_request.lua.
local Matching = Panel "UIPanelMatching"

function Matching:Awake()
  self:OnClick("Bar/Cancel", MatchRequest.cancel_and_leave)
end

function Matching:Open(text)
  self:SetTranslatedText("Bar/Text", text)
end

function Matching:Back()
  MatchRequest.cancel_and_leave()
end
