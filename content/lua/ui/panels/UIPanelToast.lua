-- Shows short messages, one after another. A message that is already waiting isn't added again.
local Toast = Panel "UIPanelToast"

Toast.is_persistent = true

local LONGEST, SHORTEST, LEAVING = 2.1, 1, 0.12
-- The longest line, and by how much the first of several may be longer than their average.
local WIDEST, SPARE = 800, 80
local LONG_WORD = ("[^%s\128-\255]"):rep(18)
-- The distance from the upper edge; in a match it is below the clocks and counters.
local HEIGHT, MATCH_HEIGHT = 84, 132

function Toast:Awake()
  self.waiting = {}
  self.hints = {}
  self.pill = self:Get("Pill")
  self.pill:SetActive(false)
  self:Listen("UI", "SceneLeft", self.EndHints)
  self:Listen("ui", "end_hints", self.EndHints)
end

function Toast:Add(message, is_hint, is_now)
  -- Toasts end without a full stop; in dialogs the same texts have one.
  message = Utils.GetLangWords(message):gsub("%.$", ""):gsub("。$", "")
  if is_now then
    self:EndHints(message)
  end
  self.hints[message] = is_hint
  for _, other in ipairs(self.waiting) do
    if other == message then
      return
    end
  end
  self.waiting[#self.waiting + 1] = message
  if not self.showing then
    self:Next()
  elseif self.showing == message then
    table.remove(self.waiting)
  end
end

function Toast:Next()
  self.showing = table.remove(self.waiting, 1)
  self.pill:SetActive(false)
  if self.showing then
    local text = self:Get("Pill/Text", EngineApi.UI.Text)
    text.text = self.showing
    local width = text.preferredWidth
    -- Lines of similar length read better than a long one with a single last word. The path of a file needs the full width.
    if width > WIDEST and not self.showing:find(LONG_WORD) then
      width = width / math.ceil(width / WIDEST) + SPARE
    end
    self:Get("Pill/Text", EngineApi.UI.LayoutElement).preferredWidth = math.min(width, WIDEST)
    self.pill.transform.anchoredPosition = EngineApi.Vector2.New(0, EngineApi.GameObject.Find("Match/Hud") and -MATCH_HEIGHT or -HEIGHT)
    self.pill:SetActive(true)
    -- If others are waiting, a message is shown for a shorter time.
    self.timer = self:After(math.max(#self.waiting > 0 and SHORTEST or LONGEST, CS.ReadingTime.Of(self.showing)), self.Dismiss)
  end
end

function Toast:Dismiss()
  -- From now on the same message would be shown again.
  self.showing = ""
  self:Get("Pill", CS.Entrance):Leave()
  self.timer = self:After(LEAVING, self.Next)
end

-- Removes all hints except one.
function Toast:EndHints(but)
  local function ends(message)
    return self.hints[message] and message ~= but
  end
  for i = #self.waiting, 1, -1 do
    if ends(self.waiting[i]) then
      table.remove(self.waiting, i)
    end
  end
  if ends(self.showing) then
    self.cs:CancleTimer(self.timer)
    self:Next()
  end
  self.hints = {}
end
