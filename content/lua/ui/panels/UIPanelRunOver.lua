require "ui.results"

local Over = Result "UIPanelRunOver"

-- The sheet hides the runner behind it whole, whose feet would stand out below.
local AIR = 40

function Over:Open(title, detail)
  self:Crown("", true, CS.StaticData.uuid)
  self:SetText("Stage/Sheet/Title/Text", title)
  self.extra = AIR
  self:Explain(detail)
end
