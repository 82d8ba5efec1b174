-- The panel of the tutorial: one short line at a time, with the player's actual keys, or an arrow to the on-screen control.
require "ui.key_caps"

local TutorialPanel = Panel "UIPanelTutorial"

local PRAISE_DURATION = 1.4

-- What the tutorial asks for: the text, another one for touch controls if it differs, the actions by their index in the key map, the control's side and size.
local hints = {
  MoveGuide = { text = "Run to the star", actions = { 0, 1 }, side = "Left", size = 170 },
  JumpGuide = { text = "Jump up to the star", actions = { 2 }, side = "Right", size = 96 },
  FireGuide = { text = "Point at him and punch", touch = "Pull towards him to punch", actions = { 4 }, side = "Right", size = 150 },
  FireGuide2 = { text = "Aim at him and shoot", touch = "Pull towards him, let go to shoot", actions = { 4 }, side = "Right", size = 150 },
  ThrowGuide = { text = "Now throw it at him", touch = "Pull up, let go to throw", actions = { 5 }, side = "Right", size = 110 },
  BlockGuide = { text = "Raise your shield", actions = { 6 }, side = "Right", size = 92 },
}

local function has_touch_controls()
  return EngineApi.Preferences.GetInt("ShowTouchControls") == 1
end

function TutorialPanel:Awake()
  -- The first hint appears where matches show their countdown.
  EngineApi.GameObject.Find("Match/Hud/CountDown"):SetActive(false)
  self:OnClick("Leave/Button", Tutorial.confirm_leave)
  self:Listen("ui", "guide_HideBlackMask", function() self:Get("Curtain", CS.EntranceAnimation):PlayExit() end)
  for name, hint in pairs(hints) do
    self:Listen("ui", "guide_Show" .. name, function(_, position) self:ShowHint(hint, position) end)
    self:Listen("ui", "guide_Hide" .. name, self.HideHint)
  end
  self:Listen("ui", "guide_ShowEffectKill", function() self:ShowPraise("What a hit!") end)
  self:Listen("ui", "guide_ShowEffectSuccess", function() self:ShowPraise("You're ready!") end)
  self:Listen("ui", "guide_ShowEffectComplete", self.ShowFinishDialog)
end

function TutorialPanel:ShowHint(hint, position)
  self:HideHint()
  local uses_touch = has_touch_controls()
  self:Get("Card"):SetActive(true)
  self:SetTranslatedText("Card/Text", uses_touch and hint.touch or hint.text)
  local keys = self:Get("Card/Keys")
  keys:SetActive(not uses_touch)
  if uses_touch then
    local pointer = self:Get("Point" .. hint.side)
    pointer.transform.anchoredPosition = position
    pointer.transform.sizeDelta = EngineApi.Vector2.New(hint.size, hint.size)
    pointer:SetActive(true)
  else
    for _, action in ipairs(hint.actions) do
      AddKeyCaps(keys.transform, CS.KeyMap.All[action])
    end
  end
end

function TutorialPanel:HideHint()
  self:Get("Card"):SetActive(false)
  self:Get("PointLeft"):SetActive(false)
  self:Get("PointRight"):SetActive(false)
  self:DestroyChildren("Card/Keys")
end

function TutorialPanel:ShowPraise(text)
  self:SetTranslatedText("Cheer", text)
  self:Get("Cheer"):SetActive(true)
  self:After(PRAISE_DURATION, function() self:Get("Cheer"):SetActive(false) end)
end

function TutorialPanel:ShowFinishDialog()
  local function go_to_town() Loading.load_scene("GameLogin") end
  local function get_key_name(action) return CS.KeyNames.Of(CS.KeyMap.All[action].Keys[0]) end
  local tips = has_touch_controls() and "Two more tricks: pull the left stick down to duck under punches, and jump off walls, too."
    or Translate("Three more tricks: duck under punches with {0}, jump off walls with {1}, and show emotes with {2}.",
      get_key_name(3), get_key_name(2), get_key_name(7))
  Dialogs.open {
    title = "You can fight!", detail = tips, yes = "Into the game", no = "Once more",
    on_yes = go_to_town, on_no = Tutorial.start, on_dismiss = go_to_town,
  }
end
