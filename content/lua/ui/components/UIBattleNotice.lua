local Notice = Component "UIBattleNotice"

local EXIT_DURATION = 0.2

-- Seconds. If a hidden notice has less time left, it isn't shown again, since it would only flash.
local MIN_TIME_LEFT = 1

-- A text that is too long for one line gets a wider notice with up to three, since friends write whole sentences. The chat has the full text.
local MAX_WIDTH, MAX_LINES = 440, 3
local LONG_TEXT_FONT_SIZE = 21

-- is_deferred: the time only starts when the column of notices is visible, and starts again if the column is hidden at the end.
function Notice:Show(text, seconds, is_deferred)
  self:SetText("Text", text)
  local label, rect = self:Get("Text", EngineApi.UI.Text), self.transform
  local size = rect.sizeDelta
  if label.preferredWidth > size.x then
    label.fontSize = LONG_TEXT_FONT_SIZE
    label.text = "M"
    local max_height = label.preferredHeight * MAX_LINES
    label.text = text
    size.x = math.min(label.preferredWidth, MAX_WIDTH)
    rect.sizeDelta = size
    -- The width of the truncated text on a single line. It is reduced until the text fits, since wrapped lines aren't filled completely.
    local text_width = MAX_LINES * MAX_WIDTH
    while label.preferredHeight > max_height do
      label.text = CS.Utils.ProcessTextStrByMaxWidth(label, text, text_width)
      text_width = text_width - LONG_TEXT_FONT_SIZE
    end
    size.y = math.max(label.preferredHeight, size.y)
    rect.sizeDelta = size
  end
  local column = self.transform.parent:GetComponent(EngineApi.CanvasGroup)
  local function destroy() EngineApi.Object.Destroy(self.gameObject) end
  local function start()
    if is_deferred and column.alpha == 0 then
      self:After(EXIT_DURATION, start)
      return
    end
    self:After(seconds - MIN_TIME_LEFT, function()
      if column.alpha == 0 then
        (is_deferred and start or destroy)()
        return
      end
      self:After(MIN_TIME_LEFT, function()
        self:Get("", CS.EntranceAnimation):PlayExit()
        self:After(EXIT_DURATION, destroy)
      end)
    end)
  end
  start()
end
