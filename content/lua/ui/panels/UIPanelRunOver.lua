require "ui.results"

local Over = Result "UIPanelRunOver"

function Over:Open(title, detail)
  self:SetText("Stage/Sheet/Title/Text", title)
  self:SetText("Stage/Sheet/Reason", detail)
end
