-- Shows toasts one after another. A message that is already in the queue isn't added again.
local Toast = Panel "UIPanelToast"

Toast.is_persistent = true

-- In seconds. Long texts are shown for their reading time.
local DURATION, DURATION_WITH_QUEUE, EXIT_DURATION = 2.1, 1, 0.12
-- The width of the longest line, and how much longer than their average the lines of one text may be.
local MAX_WIDTH, WIDTH_TOLERANCE = 800, 80
local LONG_WORD = ("[^%s\128-\255]"):rep(18)
-- The distance from the upper edge. In a match, toasts are below the clocks and counters.
local TOP_MARGIN, MATCH_TOP_MARGIN = 84, 132

function Toast:Awake()
  self.queue = {}
  self.hints = {}
  self.pill = self:Get("Pill")
  self.pill:SetActive(false)
  self:Listen("UI", "SceneLeft", self.RemoveHints)
  self:Listen("ui", "end_hints", self.RemoveHints)
end

function Toast:Add(message, is_hint, replaces_hints)
  -- Toasts end without a full stop; in dialogs the same texts have one.
  message = Translate(message):gsub("%.$", ""):gsub("。$", "")
  if replaces_hints then
    self:RemoveHints(message)
  end
  self.hints[message] = is_hint
  for _, other in ipairs(self.queue) do
    if other == message then
      return
    end
  end
  self.queue[#self.queue + 1] = message
  if not self.current then
    self:ShowNext()
  elseif self.current == message then
    table.remove(self.queue)
  end
end

function Toast:ShowNext()
  self.current = table.remove(self.queue, 1)
  self.pill:SetActive(false)
  if self.current then
    local text = self:Get("Pill/Text", EngineApi.UI.Text)
    text.text = self.current
    local width = text.preferredWidth
    -- Lines of similar length read better than a long one with a single last word. The path of a file needs the full width.
    if width > MAX_WIDTH and not self.current:find(LONG_WORD) then
      width = width / math.ceil(width / MAX_WIDTH) + WIDTH_TOLERANCE
    end
    self:Get("Pill/Text", EngineApi.UI.LayoutElement).preferredWidth = math.min(width, MAX_WIDTH)
    self.pill.transform.anchoredPosition = EngineApi.Vector2.New(0, EngineApi.GameObject.Find("Match/Hud") and -MATCH_TOP_MARGIN or -TOP_MARGIN)
    self.pill:SetActive(true)
    self.timer = self:After(math.max(#self.queue > 0 and DURATION_WITH_QUEUE or DURATION, CS.ReadingTime.Of(self.current)), self.Dismiss)
  end
end

function Toast:Dismiss()
  -- If the same message is added from now on, it is shown again.
  self.current = ""
  self:Get("Pill", CS.EntranceAnimation):PlayExit()
  self.timer = self:After(EXIT_DURATION, self.ShowNext)
end

-- Removes all hints except one.
function Toast:RemoveHints(except)
  local function is_obsolete(message)
    return self.hints[message] and message ~= except
  end
  for i = #self.queue, 1, -1 do
    if is_obsolete(self.queue[i]) then
      table.remove(self.queue, i)
    end
  end
  if is_obsolete(self.current) then
    self.cs:CancleTimer(self.timer)
    self:ShowNext()
  end
  self.hints = {}
end
