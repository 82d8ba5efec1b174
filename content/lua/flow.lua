-- How the game goes from scene to scene: splash, start screen, town, matches, and back.
local Bridge = CS.LuaCodeBridge

-- The part of a skin that replaces the head; see SkinPartType.
local HEAD_PART = 7

-- What to do when one of the game's scenes has been loaded. GameLogin is the town, GameLobby any match; docs/architecture.md explains the other old names.
-- In other scenes, like those of the playground, this file does nothing.
local scene_handlers = {}

-- The first scene after the start, in which the intro video plays.
function scene_handlers.FirstScene()
  if CS.StaticData.splash_has_play then
    scene_handlers.HotUpdate()
  else
    Bridge.ShowSplashFilm()
  end
end

-- The start screen, also after a restart for an update.
function scene_handlers.HotUpdate()
  Panels.open("UIPanelStart", Layer.Screen)
end

-- The mode menu takes a moment to load the first time. So it is preloaded behind the loading screen.
local is_mode_menu_preloaded = false

local function preload_mode_menu()
  is_mode_menu_preloaded = true
  local menu = Panels.open("UIPanelModes", Layer.Screen)
  if menu then
    menu:Destroy()
  end
end

function scene_handlers.GameLogin()
  Rooms.leave()
  Panels.open("UIPanelHome", Layer.Hud)
  Bridge.CreateLoginSceneLocalPlayer()
  Bridge.CreateLoginSceneAIPlayer()
  -- The training dummy gets another head each time.
  local heads = CS.Wardrobe.OfKind("Head")
  Bridge.GameLoginLoadTargetPlayerSkinPart(HEAD_PART, heads[math.random(0, #heads - 1)].name)
  Bridge.GameLoginStartSpawnWeapons()
  Dialogs.open_pending()
  Editor.offer_recovery()
  Rooms.offer_rejoin()
  if Loading.is_changing_scene() and not is_mode_menu_preloaded then
    preload_mode_menu()
  end
end

function scene_handlers.SkinGallery()
  SkinGallery.open()
  Panels.open("UIPanelSkinGallery", Layer.Hud)
end

function scene_handlers.MapPreview()
  if Tutorial.is_running() then
    Panels.open("UIPanelTutorial", Layer.Hud)
  else
    Panels.open("UIPanelGalleryMenu", Layer.Hud, true)
  end
end

function scene_handlers.MapEditor()
  Editor.on_entered()
end

-- Scenes that only need their panel.
for scene, panel in pairs {
  MapEditorPreview = "UIPanelPreviewMenu", MapEditorSelectTheme = "UIPanelSelectTheme",
  MapGallery = "UIPanelGalleryMenu", MapMyGallery = "UIPanelGalleryMenu",
  GameOfflineMode = "UIPanelTimeTrial", GameLobby = "UIPanelBattle",
} do
  scene_handlers[scene] = function() Panels.open(panel, Layer.Hud) end
end

-- The list of maps from which the player left the workshop. It is opened again when they return.
local panel_to_reopen

function scene_handlers.MapEditorEntry()
  Panels.open("UIPanelWorkshop", Layer.Hud)
  if panel_to_reopen then
    Panels.open(panel_to_reopen, Layer.Dialog, true)
  end
  panel_to_reopen = nil
end

local function get_scene_name()
  return EngineApi.SceneManager.activeScene.name
end

-- The scene for which the handler has run. Scenes that are loaded in addition to it, like levels, are ignored.
local handled_scene, handled_scene_name

-- The event's listeners close menus, dialogs and invitations, cancel matchmaking, and stop recording.
local function fire_scene_or_match_change()
  Events.fire("UI", "SceneOrMatchChanged")
end

local function on_scene_change()
  local scene = EngineApi.SceneManager.activeScene
  if scene == handled_scene then
    return
  end
  -- Menus stay open if a scene is only reloaded, for example after a death. A new match always closes them, though its scene is the same.
  local is_other_scene_or_match = get_scene_name() ~= handled_scene_name or get_scene_name() == "GameLobby"
  handled_scene, handled_scene_name = scene, get_scene_name()
  panel_to_reopen = get_scene_name() ~= "GameLogin" and (Panels.is_open("UIPanelMyMaps") and "UIPanelMyMaps" or panel_to_reopen) or nil
  local handler = scene_handlers[get_scene_name()]
  Events.fire("UI", "SceneLeft")
  if is_other_scene_or_match then
    fire_scene_or_match_change()
  end
  -- Physics errors in the previous scene don't concern the new fighters.
  CS.GlobalError.SetIsErrorPhysicsCharacter(false, 0)
  if handler then
    handler()
  end
end

-- Adds a handler that is only called in the game's own scenes.
local function on(ns, name, handler)
  Events.add(ns, name, function(...)
    if scene_handlers[get_scene_name()] then
      handler(...)
    end
  end)
end

local function create_scene_loader(scene)
  return function() Loading.load_scene(scene) end
end

-- Where players go when they leave a player's map, and the label of the button for it. From all other scenes they go to the town.
local exits = {
  MapEditorPreview = { label = "🔨 Keep building", leave = CS.EditorCommands.Return },
  MapPreview = {
    label = "← Gallery",
    leave = function()
      panel_to_reopen = "UIPanelGallery"
      Loading.load_scene("MapEditorEntry")
    end,
  },
}

-- Starts a match against bots.
local function start_solo_match(mode, level)
  Bridge.PrepareSoloMatch(mode, level, math.max(1, EngineApi.Preferences.GetInt("rivals", 3)))
  Loading.load_scene("GameLobby")
end

local function start_match(mode, level)
  if level == 0 then
    Rooms.find_match(mode)
  else
    start_solo_match(mode, level)
  end
end

Events.add("Scene", "LOADED", on_scene_change)
Events.add("Game", "STARTED", on_scene_change)
-- A custom room's match begins without a change of scene.
Events.add("Room", "MATCH_STARTED", fire_scene_or_match_change)
on("Host", "SPLASH_FILM_DONE", scene_handlers.HotUpdate)

on("Game", "GO_TO_HUB", function()
  Tutorial.offer(create_scene_loader "GameLogin")
end)
on("Game", "START_MATCH", start_match)
on("Game", "START_SOLO_MATCH", start_solo_match)
on("Game", "START_TIME_TRIAL", function(level) TimeTrial.start(level) end)
on("Game", "LEAVE_MATCH", function()
  if exits[get_scene_name()] and not Tutorial.is_running() then
    exits[get_scene_name()].leave()
  else
    Loading.load_scene("GameLogin")
  end
end)
on("Host", "GOTO_BATTLE_END_SCENE_AND_POP_DLG", function() Events.fire("Game", "MATCH_OVER") end)
on("Game", "MATCH_OVER", function()
  -- For some game modes, the C# code has already opened another panel.
  if Bridge.GetMode().ResultPanel == "" then
    Panels.open("UIPanelMatchOver", Layer.Screen)
  end
end)
-- In levels that are wider than the screen, players who are out can choose whom to watch.
on("Team1WatchBattle", "SetBtnCameraStatus", function(is_shown)
  if not is_shown then
    Panels.close("UIPanelWatch")
  elseif not Panels.is_open("UIPanelWatch") then
    Panels.open("UIPanelWatch", Layer.Hud)
  end
end)

-- In modes with hearts, the C# code reports those of each player before the first level.
local hearts_panel
on("uib", "WildMelleMode_RefreshData", function(player)
  if not hearts_panel or not hearts_panel.gameObject then
    hearts_panel = Panels.open("UIPanelHearts", Layer.Hud)
    hearts_panel:UpdatePlayer(player)
  end
end)

on("Game", "PLAY_AGAIN", function()
  if get_scene_name() == "GameLobby" then
    Rooms.play_again(create_scene_loader "GameLobby")
  else
    Loading.load_scene(get_scene_name())
  end
end)
-- A race on a player's map. best is the time of a faster earlier run; empty if there is none.
on("MapRunner", "FINISHED", function(time, best)
  Panels.open("UIPanelRaceResult", Layer.Screen, Translate("Your time: {0}", time),
    best == "" and Translate("Your fastest run so far!") or Translate("Your fastest run took {0}.", best),
    exits[get_scene_name()] and exits[get_scene_name()].label)
end)
on("Game", "SKIN_GALLERY", create_scene_loader "SkinGallery")

local function show_message_and_leave(title, detail)
  local function leave() Events.fire("Game", "LEAVE_MATCH") end
  Dialogs.open { title = title, detail = detail, yes = "OK", on_yes = leave, on_dismiss = leave }
end

-- The physics of a fighter have failed, so nobody can win this match any more.
on("Host", "GLOBAL_ERROR_PHYSICS_CHARACTER", function(code)
  show_message_and_leave("That match fell to pieces", Translate("A fighter can't be put together again, so nobody wins this one. ({0})", code))
end)
on("Battle", "BATTLE_BE_KICKED", function() show_message_and_leave("The host removed you", "You can't rejoin that room.") end)

-- The three gates of the town: the mode menu, a match of the first mode, and the workshop.
on("Misc", "GAME_LOGIN_GAME_SELECTOR_ENTER", function() Panels.open("UIPanelModes", Layer.Screen) end)
on("Misc", "GAME_LOGIN_HERO_WAY_ENTER", function() start_match(1, 0) end)
on("Misc", "GAME_LOGIN_MAP_EDITOR_ENTER", create_scene_loader "MapEditorEntry")

-- What Escape does in each scene if no panel handles it. Outside of the game's own scenes it quits the program.
local escape_handlers = {
  GameLogin = Dialogs.confirm_quit,
  SkinGallery = create_scene_loader "GameLogin",
  GameLobby = function() Panels.open("UIPanelSettings2", Layer.Menu, true) end,
  GameOfflineMode = TimeTrial.pause,
  MapEditor = function() Events.fire("map_editor", "open_settings") end,
  MapPreview = function()
    if Tutorial.is_running() then
      Tutorial.confirm_leave()
    else
      Loading.load_scene("GameLogin")
    end
  end,
}

Events.add("Game", "ESCAPE", function()
  if escape_handlers[get_scene_name()] then
    escape_handlers[get_scene_name()]()
  elseif not scene_handlers[get_scene_name()] then
    EngineApi.Application.Quit()
  end
end)
