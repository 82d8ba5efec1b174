local Note = Component "UIBattleNote"

-- Seconds for the exit animation, and the least time left for which a hidden note is shown again: shorter it would only flash.
local LEAVING, GLANCE = 0.2, 1

-- A text that is too long for one line gets a wider note with up to three, since friends write whole sentences. The chat has the full text.
local WIDEST, LONG_SIZE = 440, 21
local MOST_LINES = 3

-- waits: the note's time only begins when the column is visible, and begins again if the column was hidden at the end.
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
