-- The settings; each change applies at once and is saved. In a match there is also a button to leave, which fires ("Game", "LEAVE_MATCH").
local Settings = Panel "UIPanelSettings2"

local Preferences = EngineApi.Preferences
local UI = EngineApi.UI
local Bridge = CS.LuaCodeBridge

local ROWS, KEYS = "Window/List/Viewport/Content/", "Window/Keys/List/Viewport/Content/"

local LEAVE_BUTTON_HEIGHT = 56

-- Seconds between checks whether the desktop has switched full screen on or off.
local POLL_INTERVAL = 0.3

function Settings:Awake()
  self:OnClick("Window/Close", self.Back)
  self:OnClick("Window/Leave", self.Leave)
  self:BindVolume(ROWS .. "Music", "music_on", "volume", Bridge.SetSettingMusicVolume)
  self:BindVolume(ROWS .. "Sounds", "music_effect_on", "soundEffect", Bridge.SetSettingEffectVolume)
  self:BindChoices("Quality", { "Ultimate", "Normal", "Low" }, Bridge.SettingsGetQualityLevel(), Bridge.SetQualityLevel)
  self:BindFullScreen()
  self:BindTouchControls()
  self:BindToggle(ROWS .. "Voice/On", CS.DevConfig.EnableVoice, function(is_on)
    CS.DevConfig.EnableVoice = is_on
    Bridge.SettingsChatVoice(is_on)
    Preferences.SetInt("chat_on", is_on and 1 or 0)
  end)
  self:BindToggle(KEYS .. "Emotes/On", not Bridge.SettingsGetFacial(), function(is_on)
    Bridge.SettingsFacial(not is_on)
    Preferences.SetInt("blockFacial", is_on and 0 or 1)
  end)
  self:BindToggle(KEYS .. "Names/On", Preferences.GetInt("NameMode") == 1, function(is_on)
    Preferences.SetInt("NameMode", is_on and 1 or 0)
    Bridge.RefreshCharacterMiscSet()
  end)
  self:BindLanguage()
  self:BindServerAddress()
  self:ShowKeys()
  self:Listen("Settings", "KEYS_CHANGED", self.ShowKeys)
  self:OnClick("Window/Keys/Reset", function()
    CS.KeyMap.Reset()
    Events.fire("Settings", "KEYS_CHANGED")
  end)
end

function Settings:BindServerAddress()
  local field = self:Get(ROWS .. "Server/Address", UI.InputField)
  field.text = CS.ServerAddress.Chosen
  CS.UILuaHelper.InputFieldOnEndEdit(field, Online.change_server)
end

-- The room's number is shown, since players who lose the connection need it to come back.
-- on_leave_room: only given in the lobby of a room; it asks for confirmation itself.
function Settings:Open(in_match, is_custom_room, _, room, on_leave_room)
  local function show_room()
    self:SetText("Window/Status/Room", is_custom_room and Translate("Room {0}", room) or "")
  end
  show_room()
  self:Listen("Game", "LANGUAGE", show_room)
  self:Get("Window/Leave"):SetActive(in_match == true)
  if on_leave_room then
    self.on_leave_room = on_leave_room
    self:SetTranslatedText("Window/Leave/Label", "🚪 Leave the room")
  end
  if in_match then
    local list = self:Get("Window/List").transform
    list.offsetMin = list.offsetMin + EngineApi.Vector2.New(0, LEAVE_BUTTON_HEIGHT)
  end
  self:Get(ROWS .. "Server"):SetActive(not in_match)
end

function Settings:BindToggle(path, is_on, on_changed)
  local toggle = self:Get(path, UI.Toggle)
  toggle.isOn = is_on
  CS.UILuaHelper.ToggleOnValueChanged(toggle, on_changed)
  return toggle
end

function Settings:BindFullScreen()
  local was_full_screen = EngineApi.Screen.fullScreen
  local toggle = self:BindToggle(ROWS .. "Screen/On", was_full_screen, function(is_on)
    EngineApi.Screen.fullScreen = is_on
    Preferences.SetInt("full_screen", is_on and 1 or 0)
  end)
  self.cs:SetTimeoutSteady(POLL_INTERVAL, function()
    -- Compared with the last check, not with the toggle, since the window follows the toggle with a delay.
    if EngineApi.Screen.fullScreen ~= was_full_screen then
      was_full_screen = not was_full_screen
      toggle.isOn = was_full_screen
    end
  end, 0x7FFFFFFF)
end

function Settings:BindVolume(row, enabled_key, volume_key, apply)
  local slider = self:Get(row .. "/Volume", UI.Slider)
  slider.value = Preferences.GetFloat(volume_key, 1)
  local toggle
  local function on_changed()
    Preferences.SetInt(enabled_key, toggle.isOn and 1 or 0)
    Preferences.SetFloat(volume_key, slider.value)
    apply(toggle.isOn and slider.value or 0)
  end
  toggle = self:BindToggle(row .. "/On", Preferences.GetInt(enabled_key) == 1, on_changed)
  CS.UILuaHelper.SliderOnValueChanged(slider, function()
    -- Moving the slider also switches the sound on.
    toggle.isOn = true
    on_changed()
  end)
end

-- names: of the row's buttons, by the value that each stands for.
function Settings:BindChoices(row, names, current, on_chosen)
  local group = self:Get(ROWS .. row, UI.ToggleGroup)
  for value, name in ipairs(names) do
    local choice = self:BindToggle(ROWS .. row .. "/" .. name, value == current, function(is_on)
      if is_on then
        on_chosen(value)
      end
    end)
    choice.group = group
  end
end

function Settings:BindTouchControls()
  local function show_choices(are_shown)
    for _, row in ipairs { "Walk", "PushUp", "Cancel" } do
      self:Get(ROWS .. row):SetActive(are_shown)
    end
  end
  local are_on = Preferences.GetInt("ShowTouchControls") == 1
  show_choices(are_on)
  self:BindToggle(ROWS .. "Touch/On", are_on, function(is_on)
    Preferences.SetInt("ShowTouchControls", is_on and 1 or 0)
    show_choices(is_on)
    CS.UIMovementUI.Refresh()
    Events.fire("Settings", "KEYS_CHANGED")
  end)
  self:OnClick(ROWS .. "Touch/Arrange", function() Panels.open("UIPanelTouchControls", Layer.Top) end)
  self:BindChoices("Walk", { "Arrows", "Stick" }, Preferences.GetInt("OperationSetting") == 1 and 1 or 2, function(look)
    Preferences.SetInt("OperationSetting", look)
    Bridge.SettingsSyncMovementUI()
  end)
  self:BindToggle(ROWS .. "PushUp/On", Preferences.GetInt("EnableJump") == 1, function(is_on)
    Preferences.SetInt("EnableJump", is_on and 1 or 0)
    CS.DevConfig.EnableJump = is_on
  end)
  self:BindChoices("Cancel", { "Button", "Distance", "Off" }, Preferences.GetInt("OperationCancelFire", 1), function(way)
    Preferences.SetInt("OperationCancelFire", way)
    Bridge.SettingsSyncCancelFire()
  end)
end

function Settings:BindLanguage()
  local group = self:Get(ROWS .. "Language", UI.ToggleGroup)
  for _, name in ipairs(Languages) do
    local choice = self:BindToggle(ROWS .. "Language/" .. name, name == Languages.current(), function(is_on)
      if is_on then
        Languages.choose(name)
      end
    end)
    choice.group = group
  end
end

function Settings:ShowKeys()
  self.rows = self.rows or {}
  local bindings = CS.KeyMap.All
  for i = 0, #bindings - 1 do
    self.rows[i] = self.rows[i] or self:AddPart(KEYS .. "Rows", "UIKeyRow")
    self.rows[i]:Show(bindings[i], i)
  end
end

function Settings:Leave()
  if self.on_leave_room then
    return self:Close(self.on_leave_room)
  end
  local title, detail = "Leave the match?", "The others will go on without you."
  if TimeTrial.is_running() then
    title, detail = "Enough running?", TimeTrial.get_best_time() > 0 and "This run won't count. Your best one does." or "This run won't count."
  end
  Dialogs.open {
    layer = Layer.Top, title = title, detail = detail, yes = "Leave", no = "Stay", is_destructive = true,
    on_yes = function()
      self:Close(function() Events.fire("Game", "LEAVE_MATCH") end)
    end,
  }
end

function Settings:Back()
  Preferences.Save()
  self:Close()
end
