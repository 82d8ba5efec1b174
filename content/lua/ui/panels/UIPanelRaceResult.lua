-- The results of a time trial, or of a race on a player's map.
local RaceResult = Panel("UIPanelRaceResult", "ResultPanel")

-- leave_label: the text of the button that leaves, if it doesn't lead to the town.
function RaceResult:Open(title, detail, leave_label)
  self:SetText("Stage/Window/Title/Text", title)
  self:SetText("Stage/Window/Reason", detail)
  if leave_label then
    self:SetTranslatedText("Stage/Window/Buttons/Home/Label", leave_label)
  end
end
