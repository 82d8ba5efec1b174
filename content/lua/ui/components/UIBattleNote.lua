local Note = Component "UIBattleNote"

-- Seconds to leave, and at the end: for these nothing comes back that a cheered winner or big words have hidden. It would only flash.
local LEAVING, GLANCE = 0.2, 1

-- Whatever is too long for one usual line gets a wider place with a few more: friends write whole sentences. The rest stands in the chat.
local WIDEST, LONG_SIZE = 440, 21
local MOST_LINES = 3

-- waits: its time begins when the column can be seen, and anew when that was hidden at the end.
function Note:Show(text, seconds, waits)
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
  local column = self.transform.parent:GetComponent(EngineApi.CanvasGroup)
  local function go() EngineApi.Object.Destroy(self.gameObject) end
  local function begin()
    if waits and column.alpha == 0 then
      self:After(LEAVING, begin)
      return
    end
    self:After(seconds - GLANCE, function()
      if column.alpha == 0 then
        (waits and begin or go)()
        return
      end
      self:After(GLANCE, function()
        self:Get("", CS.Entrance):Leave()
        self:After(LEAVING, go)
      end)
    end)
  end
  begin()
end
