require "ui.results"

local Over = ResultPanel "UIPanelRunOver"

-- back: the text of the button that leaves, if it doesn't lead to the town.
function Over:Open(title, detail, back)
  self:SetText("Stage/Sheet/Title/Text", title)
  self:SetText("Stage/Sheet/Reason", detail)
  if back then
    self:SetTranslatedText("Stage/Sheet/Buttons/Home/Label", back)
  end
end
