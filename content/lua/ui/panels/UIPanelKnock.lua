local Knock = Panel "UIPanelKnock"

-- See net/calls.lua.
Knock.goes_along = true

function Knock:Open(name, answer)
  self:Say("Bar/Text", Utils.GetLangWords("{0} wants to join", name))
  self:OnClick("Bar/Yes", function() answer(true) end)
  self:OnClick("Bar/No", function() answer(false) end)
end
