local JoinRequest = Panel "UIPanelJoinRequest"

-- It stays open when the room's match begins; net/invitations.lua closes it.
JoinRequest.is_persistent = true

function JoinRequest:Open(name, on_answer)
  self:SetTranslatedText("Bar/Text", Translate("{0} wants to join", name))
  self:OnClick("Bar/Yes", function() on_answer(true) end)
  self:OnClick("Bar/No", function() on_answer(false) end)
end
