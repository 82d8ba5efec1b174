require "ui.results"

local Over = Result "UIPanelRunOver"

-- back: what the key says that leaves, if that isn't the way home.
function Over:Open(title, detail, back)
  self:SetText("Stage/Sheet/Title/Text", title)
  self:SetText("Stage/Sheet/Reason", detail)
  if back then
    self:Say("Stage/Sheet/Buttons/Home/Label", back)
  end
end
