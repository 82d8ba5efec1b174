local Note = Component "UIBattleNote"

-- Seconds to leave.
local LEAVING = 0.2

-- Whatever is too long for one usual line gets a wider place with a few more: friends write whole sentences. The rest stands in the chat.
local WIDEST, LONG_SIZE = 440, 21
local MOST_LINES = 3

function Note:Show(text, seconds)
  self:SetText("Text", text)
  local label, area = self:Get("Text", EngineApi.UI.Text), self.transform
  local line = area.sizeDelta
  if label.preferredWidth > line.x then
    label.fontSize = LONG_SIZE
    label.text = "M"
    local highest = label.preferredHeight * MOST_LINES
    label.text = text
    line.x = math.min(label.preferredWidth, WIDEST)
    area.sizeDelta = line
    local room = MOST_LINES * WIDEST
    while label.preferredHeight > highest do
      label.text = CS.Utils.ProcessTextStrByMaxWidth(label, text, room)
      room = room - LONG_SIZE
    end
    line.y = math.max(label.preferredHeight, line.y)
    area.sizeDelta = line
  end
  self:After(seconds, function()
    self:Get("", CS.Entrance):Leave()
    self:After(LEAVING, function() EngineApi.Object.Destroy(self.gameObject) end)
  end)
end
