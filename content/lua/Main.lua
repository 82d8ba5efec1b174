-- The entry point of the game's scripts: this file runs first, then Main().
-- The functions below are called by the host, the game's C# code. Screens are in ui/panels and ui/components (see core/ui.lua).

-- First of all, so that players who report an error have a log.txt even if a script below is broken. If the disk is full, the game still starts.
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
require "lesson"
require "trial"
require "flow"
require "tables.head_words"
require "tables.component_config"
require "tables.OldComponentIndex_config"
require "tables.MapTheme_config"

local Preferences = EngineApi.Preferences

-- Calls an operation that not every build of the host has.
local function call_if_there(name, ...)
  local there, operation = pcall(function() return CS.LuaCodeBridge[name] end)
  if there then
    operation(...)
  end
end

function Main()
  -- Otherwise scripts would draw the same random numbers on every machine. The game's own random state is restored.
  local chance = EngineApi.Random.state
  math.randomseed(EngineApi.Random.value * 1e9)
  EngineApi.Random.state = chance
  -- Reports to the updater that the scripts run.
  call_if_there("PatcherLuaResponseOK")
  CS.LuaCodeBridge.InitSensitiveWord("Config", "words")
  -- On the first run these settings are missing, and the first scene stays silent until they are set.
  for sound, turn_up in pairs { music_on = CS.LuaCodeBridge.SetSettingMusicVolume, music_effect_on = CS.LuaCodeBridge.SetSettingEffectVolume } do
    if not Preferences.HasKey(sound) then
      Preferences.SetInt(sound, 1)
      turn_up(1)
    end
  end
  if Preferences.GetInt("full_screen") == 1 then
    EngineApi.Screen.fullScreen = true
  end
  CS.Wardrobe.Restore()
  -- Texts that were shown before the scripts started couldn't know the language.
  CS.Language.HasChanged()
  CS.KeyMap.Restore()
  -- Players who use the on-screen controls have a shield, too.
  CS.DevConfig.IsEnableBlockJoystick = true
  Events.fire("Game", "STARTED")
end

-- Called after every scene but the first; the index is -1 for scenes without a number.
function OnLevelWasLoaded(index)
  Events.fire("Scene", "LOADED", index)
end

function OnApplicationQuit()
  Events.fire("Game", "QUIT")
end

-- The back key, if no panel handles it.
function QUITGAME()
  if not Events.fire("Game", "QUITGAME") then
    EngineApi.Application.Quit()
  end
end

function CALL_GLOBAL_EVENT(ns, name, ...)
  Events.fire(ns, name, ...)
end

-- The host's other calls are events in the group "Host" under their own names.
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

-- The host also calls these functions, and uses a default result as long as nobody defines them:
--   GetFollowingShip(uuid)     3 for a friend
--   IsUGCMap()                 whether the map in the editor is meant for the gallery
