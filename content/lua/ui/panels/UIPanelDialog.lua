-- See Dialogs.open in ui/dialogs.lua.
local Dialog = Panel "UIPanelDialog"

local Input, KeyCode = EngineApi.Input, EngineApi.KeyCode

-- The part of its width by which the text can be narrowed to balance its lines, and the width of a step.
local MAX_NARROWING, NARROWING_STEP = 0.4, 8
local LONG_WORD = ("[^%s\128-\255]"):rep(18)

-- A dialog that the player hasn't asked for accepts answers after so many checks in which it was visible: earlier input was meant for something else.
local INPUT_DELAY_CHECKS = 7

-- Seconds.
local CHECK_INTERVAL = 0.1

-- The color of all buttons that discard or delete something.
local DESTRUCTIVE_COLOR = EngineApi.Color.New(1, 0.36, 0.45, 1)

function Dialog:Awake()
  self:OnClick("Window/Buttons/Yes", function()
    if not (self.ignores_space and Input.GetKeyDown(KeyCode.Space)) then
      self:Answer(self.options.on_yes)
    end
  end)
  self:OnClick("Window/Buttons/No", function() self:Answer(self.options.on_no) end)
  self:OnClick("Window/Cross", self.Back)
end

function Dialog:Open(options)
  self.options = options
  if self.is_unprompted then
    self:DelayInput(INPUT_DELAY_CHECKS)
  end
  self:SetTranslatedText("Window/Title", options.title or "")
  self:SetTranslatedText("Window/Detail", options.detail or "")
  self:BalanceLines()
  self:SetTranslatedText("Window/Buttons/Yes/Label", options.yes or "Yes")
  self:SetTranslatedText("Window/Buttons/No/Label", options.no or "")
  self:Get("Window/Buttons/No"):SetActive(options.no ~= nil)
  self:Get("Window/Cross"):SetActive(options.no ~= nil and options.has_cross ~= false)
  if options.is_destructive then
    -- If Escape has opened the dialog, the player may still be moving, and press Space to jump. That mustn't confirm it.
    self.ignores_space = Input.GetKeyDown(KeyCode.Escape) or Input.GetKeyUp(KeyCode.Escape)
    self:Get("Window/Buttons/Yes", EngineApi.UI.Image).color = DESTRUCTIVE_COLOR
    -- Otherwise Yes would have the focus, since it comes first.
    self:Get("Window/Buttons/No"):AddComponent(EngineApi.UI.InitialFocus)
  end
end

-- Whether the loading screen, another panel, a plug-in or a video covers the dialog.
function Dialog:IsCovered()
  local middle = EngineApi.Vector2.New(EngineApi.Screen.width / 2, EngineApi.Screen.height / 2)
  local top = EngineApi.EventSystems.EventSystem.current:FindAt(middle)
  return top and top:GetComponentInParent(UILuaPanel) ~= self.cs
end

-- Ignores answers until the dialog was visible in so many more checks.
function Dialog:DelayInput(checks)
  self.ignores_input = checks > 0
  if self.ignores_input then
    self:After(CHECK_INTERVAL, function() self:DelayInput(self:IsCovered() and INPUT_DELAY_CHECKS or checks - 1) end)
  end
end

-- Makes the text as narrow as possible without adding a line: lines of similar length are easier to read than long ones and a single last word.
function Dialog:BalanceLines()
  local detail = self:Get("Window/Detail", EngineApi.UI.Text)
  -- A long word that has to be broken, such as the path of a file, needs the full width.
  if detail.text:find(LONG_WORD) or detail.preferredHeight > detail.rectTransform.rect.height then
    return
  end
  local height, remaining = detail.preferredHeight, detail.rectTransform.rect.width * MAX_NARROWING
  while detail.preferredHeight == height and remaining > 0 do
    self:Narrow(detail.rectTransform, NARROWING_STEP)
    remaining = remaining - NARROWING_STEP
  end
  if detail.preferredHeight ~= height then
    self:Narrow(detail.rectTransform, -NARROWING_STEP)
  end
end

function Dialog:Narrow(area, by)
  area.offsetMin = area.offsetMin + EngineApi.Vector2.New(by / 2, 0)
  area.offsetMax = area.offsetMax - EngineApi.Vector2.New(by / 2, 0)
end

function Dialog:Back()
  return self:Answer(self.options.on_dismiss)
end

function Dialog:Answer(callback)
  if self.ignores_input or self.is_closing then
    return false
  end
  self.options.is_done = true
  self:Close()
  if callback then
    callback()
  end
end
