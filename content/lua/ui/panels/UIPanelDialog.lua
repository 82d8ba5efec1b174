-- See Dialogs.open in ui/dialogs.lua.
local Dialog = Panel "UIPanelDialog"

local Input, KeyCode = EngineApi.Input, EngineApi.KeyCode

-- By how much of its width the text can be narrowed, and in which steps.
local MOST_SPARE, STEP = 0.4, 8
local LONG_WORD = ("[^%s\128-\255]"):rep(18)

-- A question that appears by itself only accepts answers when it was visible for so many checks: earlier clicks and keys were meant for something else.
local GLANCE = 7

-- Seconds between two checks.
local LOOK = 0.1

-- The colour of all buttons that lose something.
local LOSING = EngineApi.Color.New(1, 0.36, 0.45, 1)

function Dialog:Awake()
  self:OnClick("Sheet/Buttons/Yes", function()
    if not (self.is_stray and Input.GetKeyDown(KeyCode.Space)) then
      self:Answer(self.choices.on_yes)
    end
  end)
  self:OnClick("Sheet/Buttons/No", function() self:Answer(self.choices.on_no) end)
  self:OnClick("Sheet/Cross", self.Back)
end

function Dialog:Open(choices)
  self.choices = choices
  if self.is_unprompted then
    self:Wait(GLANCE)
  end
  self:SetTranslatedText("Sheet/Title", choices.title or "")
  self:SetTranslatedText("Sheet/Detail", choices.detail or "")
  self:EvenLines()
  self:SetTranslatedText("Sheet/Buttons/Yes/Label", choices.yes or "Yes")
  self:SetTranslatedText("Sheet/Buttons/No/Label", choices.no or "")
  self:Get("Sheet/Buttons/No"):SetActive(choices.no ~= nil)
  self:Get("Sheet/Cross"):SetActive(choices.no ~= nil and choices.has_cross ~= false)
  if choices.is_destructive then
    -- If Escape has opened it, the player may be moving, and Space may be meant as a jump: it must not confirm a loss.
    self.is_stray = Input.GetKeyDown(KeyCode.Escape) or Input.GetKeyUp(KeyCode.Escape)
    self:Get("Sheet/Buttons/Yes", EngineApi.UI.Image).color = LOSING
    -- Otherwise the other button would get the focus, since it comes first.
    self:Get("Sheet/Buttons/No"):AddComponent(EngineApi.UI.FirstChoice)
  end
end

-- Whether the loading curtain, another panel, a plug-in or a film covers the dialog.
function Dialog:IsCovered()
  local middle = EngineApi.Vector2.New(EngineApi.Screen.width / 2, EngineApi.Screen.height / 2)
  local top = EngineApi.EventSystems.EventSystem.current:FindAt(middle)
  return top and top:GetComponentInParent(UILuaPanel) ~= self.cs
end

-- Accepts no answer before so many more checks.
function Dialog:Wait(looks)
  self.is_unprompted = looks > 0
  if self.is_unprompted then
    self:After(LOOK, function() self:Wait(self:IsCovered() and GLANCE or looks - 1) end)
  end
end

-- Makes the text as narrow as possible without another line, since lines of similar length read better than long ones with a single last word.
function Dialog:EvenLines()
  local detail = self:Get("Sheet/Detail", EngineApi.UI.Text)
  -- A long word that has to be broken, such as the path of a file, needs the full width.
  if detail.text:find(LONG_WORD) or detail.preferredHeight > detail.rectTransform.rect.height then
    return
  end
  local height, most = detail.preferredHeight, detail.rectTransform.rect.width * MOST_SPARE
  while detail.preferredHeight == height and most > 0 do
    self:Narrow(detail.rectTransform, STEP)
    most = most - STEP
  end
  if detail.preferredHeight ~= height then
    self:Narrow(detail.rectTransform, -STEP)
  end
end

function Dialog:Narrow(area, by)
  area.offsetMin = area.offsetMin + EngineApi.Vector2.New(by / 2, 0)
  area.offsetMax = area.offsetMax - EngineApi.Vector2.New(by / 2, 0)
end

function Dialog:Back()
  return self:Answer(self.choices.on_dismiss)
end

function Dialog:Answer(callback)
  if self.is_unprompted or self.is_closing then
    return false
  end
  self.choices.is_answered = true
  self:Close()
  if callback then
    callback()
  end
end
