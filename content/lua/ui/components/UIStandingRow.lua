local Row = Component "UIStandingRow"

-- The space between a name and the text to the right of it.
local NAME_MARGIN = 6

-- place: players with equal results share one. standing: name, color, is_self, score, and the details of the score: a list of texts, each with its color.
function Row:Show(place, standing)
  self:SetText("Place", tostring(place))
  self:SetText("Name", standing.name)
  local detail = {}
  for i, part in ipairs(standing.detail) do
    detail[i] = ("<color=%s>%s</color>"):format(part.color, part.text)
  end
  self:SetText("Detail", table.concat(detail, "  "))
  self:FitName()
  self:SetText("Score", tostring(standing.score))
  self:Get("ColorDot", EngineApi.UI.Image).color = standing.color
  if standing.is_self then
    self:Get("Background", EngineApi.UI.Image).color = EngineApi.Color.New(1, 0.9, 0.55, 1)
  end
  self:Get("", CS.EntranceAnimation).delay = 0.25 + place * 0.07
end

-- Long names are only shrunk if the detail leaves too little room.
function Row:FitName()
  local name, detail = self:Get("Name").transform, self:Get("Detail", EngineApi.UI.Text)
  local detail_width = math.min(detail.preferredWidth, detail.rectTransform.rect.width) + NAME_MARGIN
  name.offsetMax = EngineApi.Vector2.New(detail.rectTransform.offsetMax.x - detail_width, name.offsetMax.y)
end
