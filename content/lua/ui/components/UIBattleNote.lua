local Note = Component "UIBattleNote"

-- Seconds to leave.
local LEAVING = 0.2

-- Whatever is too long for one usual line gets a wider place, and as many lines as it takes: friends write whole sentences.
local WIDEST, LONG_SIZE = 440, 21

function Note:Show(text, seconds)
  self:SetText("Text", text)
  local label, area = self:Get("Text", EngineApi.UI.Text), self.transform
  local line = area.sizeDelta
  if label.preferredWidth > line.x then
    label.fontSize = LONG_SIZE
    line.x = math.min(label.preferredWidth, WIDEST)
    area.sizeDelta = line
    line.y = math.max(label.preferredHeight, line.y)
    area.sizeDelta = line
  end
  self:After(seconds, function()
    self:Get("", CS.Entrance):Leave()
    self:After(LEAVING, function() EngineApi.Object.Destroy(self.gameObject) end)
  end)
end
