-- The entry point of the game's scripts: this file runs first, then Main().
-- The game's C# code calls the functions below. Screens are in ui/panels and ui/components (see core/ui.lua).

-- Comes first, so that log.txt also has errors from loading the scripts below. It fails if the disk is full; the game starts anyway.
pcall(function() CS.LuaCodeBridge.SetLogEnabel(true) end)

require "core.events"
require "core.ui"
require "languages"
require "ui.dialogs"
require "ui.loading"
require "ui.skin_gallery"
require "ui.map_picture"
require "announcer"
require "account"
require "recording"
require "voice"
require "net.online"
require "net.waiting"
require "net.chat"
require "net.rooms"
require "net.invitations"
require "net.rewards"
require "net.updates"
require "published"
require "editor"
require "plugins"
require "tutorial"
require "time_trial"
require "flow"
require "tables.speech_texts"
require "tables.component_config"
require "tables.OldComponentIndex_config"
require "tables.MapTheme_config"

local Preferences = EngineApi.Preferences

-- Calls a function that some versions of the program don't have.
local function call_if_available(name, ...)
  local is_available, method = pcall(function() return CS.LuaCodeBridge[name] end)
  if is_available then
    method(...)
  end
end

function Main()
  -- Without a seed, math.random would return the same numbers after each start. Drawing one must not change the game's own random numbers.
  local random_state = EngineApi.Random.state
  math.randomseed(EngineApi.Random.value * 1e9)
  EngineApi.Random.state = random_state
  -- Reports to the updater that the scripts run.
  call_if_available("PatcherLuaResponseOK")
  CS.LuaCodeBridge.InitSensitiveWord("Config", "words")
  -- On the first run these settings are missing, and the first scene stays silent until they are set.
  for setting, set_volume in pairs { music_on = CS.LuaCodeBridge.SetSettingMusicVolume, music_effect_on = CS.LuaCodeBridge.SetSettingEffectVolume } do
    if not Preferences.HasKey(setting) then
      Preferences.SetInt(setting, 1)
      set_volume(1)
    end
  end
  if Preferences.GetInt("full_screen") == 1 then
    EngineApi.Screen.fullScreen = true
  end
  CS.Wardrobe.Load()
  -- Translates the texts that were shown before the scripts had started.
  CS.Language.UpdateTexts()
  CS.KeyMap.Load()
  -- Adds the shield to the on-screen controls.
  CS.DevConfig.IsEnableBlockJoystick = true
  Events.fire("Game", "STARTED")
end

-- Called when a scene has been loaded, except for the first; the index is -1 for scenes without a number.
function OnLevelWasLoaded(index)
  Events.fire("Scene", "LOADED", index)
end

function OnApplicationQuit()
  Events.fire("Game", "QUIT")
end

-- Called when Escape is pressed and no panel handles it.
function QUITGAME()
  if not Events.fire("Game", "ESCAPE") then
    EngineApi.Application.Quit()
  end
end

function CALL_GLOBAL_EVENT(ns, name, ...)
  Events.fire(ns, name, ...)
end

-- Each other function that the C# code calls fires an event of the same name in the group "Host", which has nothing to do with the host of a match.
for _, name in ipairs {
  "ANIM_NOTIFY", "BATTLE_GAME_PLAYER_DATA_CENTER_T1", "BATTLE_GAME_PLAYER_OVER_BATTLE_SEASON_CHECK", "GET_PLAYER_WEARING_SKIN",
  "GLOBAL_ERROR_PHYSICS_CHARACTER", "GOTO_BATTLE_END_SCENE_AND_POP_DLG", "MAP_EDITOR_PREVIEW_ON_CLICK_UPLOAD", "NONE_BATTLE_HEART_BEAT",
  "ON_LOW_MEMEORY", "ON_RPC_RESPONSE_JSON_JSON", "ON_RPC_RESPONSE_JSON_PB", "PATCH2_INSTALL_HAS_BEEN_ABORT", "SDK_PERMISSION_CALLBACK",
  "SDK_PERMISSION_RESULT", "SPLASH_FILM_DONE", "TARSKSDK_CALLFUNCCOMPLETE", "TARSKSDK_INITCOMPLETE", "TARSKSDK_LOGINCOMPLETE",
  "_____DeleteOneLocalMap", "__CALL_LUA_RPC__JSON", "__CALL_LUA_RPC__PB",
} do
  _G[name] = function(...)
    Events.fire("Host", name, ...)
  end
end

-- The C# code also calls these functions, and uses a default result as long as nobody defines them:
--   GetFollowingShip(uuid)     3 for a friend
--   IsUGCMap()                 whether the map in the editor is meant for the gallery
