local Knock = Panel "UIPanelKnock"

function Knock:Open(name, answer)
  self:Say("Bar/Text", Utils.GetLangWords("{0} wants to come in", name))
  self:OnClick("Bar/Yes", function() answer(true) end)
  self:OnClick("Bar/No", function() answer(false) end)
end
