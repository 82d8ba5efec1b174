-- How the game goes from scene to scene: splash, start screen, town, matches, and back.
local Bridge = CS.LuaCodeBridge

-- The number of the slot for heads among the clothes.
local HEAD = 7

-- What happens on arrival in the game's scenes. In all others, like those of the playground, this file does nothing.
local places = {}

-- The first scene after the start, below the splash film.
function places.FirstScene()
  if CS.StaticData.splash_has_play then
    places.HotUpdate()
  else
    Bridge.ShowSplashFilm()
  end
end

-- After a restart of the scripts.
function places.HotUpdate()
  Panels.Open("UIPanelStart", Layer.Screen)
end

-- The mode menu takes a moment to load the first time. So it is loaded behind the curtain, before the player goes through the gate.
local is_gate_ready = false

local function prepare_gate()
  is_gate_ready = true
  local menu = Panels.Open("UIPanelModes", Layer.Screen)
  if menu then
    menu:Destroy()
  end
end

function places.GameLogin()
  Rooms.leave()
  Panels.Open("UIPanelHome", Layer.Hud)
  Bridge.CreateLoginSceneLocalPlayer()
  Bridge.CreateLoginSceneAIPlayer()
  -- The target figure wears another head each time.
  local heads = CS.Wardrobe.OfKind("Head")
  Bridge.GameLoginLoadTargetPlayerSkinPart(HEAD, heads[math.random(0, #heads - 1)].name)
  Bridge.GameLoginStartSpawnWeapons()
  Dialogs.open_pending()
  Editor.OfferRecovery()
  Rooms.offer_rejoin()
  if Loading.is_changing_scene() and not is_gate_ready then
    prepare_gate()
  end
end

function places.SkinGallery()
  SkinGallery.Open()
  Panels.Open("UIPanelGallery", Layer.Hud)
end

function places.MapPreview()
  if Tutorial.IsRunning() then
    Panels.Open("UIPanelLesson", Layer.Hud)
  else
    Panels.Open("UIPanelGalleryMenu", Layer.Hud, true)
  end
end

function places.MapEditor()
  Editor.OnEntered()
end

-- Scenes with a panel that is opened with them and closed with them.
for place, panel in pairs {
  MapEditorPreview = "UIPanelPreviewMenu", MapEditorSelectTheme = "UIPanelSelectTheme",
  MapGallery = "UIPanelGalleryMenu", MapMyGallery = "UIPanelGalleryMenu",
  GameOfflineMode = "UIPanelRun", GameLobby = "UIPanelBattle",
} do
  places[place] = function() Panels.Open(panel, Layer.Hud) end
end

-- Players who left the workshop from a list of maps find that list open when they come back.
local list

function places.MapEditorEntry()
  Panels.Open("UIPanelWorkshop", Layer.Hud)
  if list then
    Panels.Open(list, Layer.Dialog, true)
  end
  list = nil
end

local function here()
  return EngineApi.SceneManager.activeScene.name
end

-- Additional scenes that are loaded into the present one, like levels, don't count as an arrival.
local entered, entered_name

-- Ends everything that belongs to the place: menus, questions, invitations, the search for a match, a recording.
local function leave_place()
  Events.fire("UI", "ContextChanged")
end

local function enter()
  local scene = EngineApi.SceneManager.activeScene
  if scene == entered then
    return
  end
  -- A scene that is reloaded, for example after a death, keeps the panels that are open. The next match counts as another place.
  local is_other_place = here() ~= entered_name or here() == "GameLobby"
  entered, entered_name = scene, here()
  list = here() ~= "GameLogin" and (Panels.IsOpen("UIPanelMyMaps") and "UIPanelMyMaps" or list) or nil
  local arrive = places[here()]
  Events.fire("UI", "SceneLeft")
  if is_other_place then
    leave_place()
  end
  -- Earlier physics errors don't concern the new fighters.
  CS.GlobalError.SetIsErrorPhysicsCharacter(false, 0)
  if arrive then
    arrive()
  end
end

-- Adds a handler that is only called in the game's own scenes.
local function on(ns, name, handler)
  Events.add(ns, name, function(...)
    if places[here()] then
      handler(...)
    end
  end)
end

local function go(place)
  return function() Loading.Scene(place) end
end

-- Where players go when they leave a player's map, and the text of the button for it. From all other places they go to the town.
local exits = {
  MapEditorPreview = { words = "🔨 Keep building", go = CS.EditorDoor.Return },
  MapPreview = {
    words = "← Gallery",
    go = function()
      list = "UIPanelMaps"
      Loading.Scene("MapEditorEntry")
    end,
  },
}

-- Starts a match against bots.
local function start_alone(mode, level)
  Bridge.PrepareSoloMatch(mode, level, math.max(1, EngineApi.Preferences.GetInt("rivals", 3)))
  Loading.Scene("GameLobby")
end

local function start_match(mode, level)
  if level == 0 then
    Rooms.find_match(mode)
  else
    start_alone(mode, level)
  end
end

Events.add("Scene", "LOADED", enter)
Events.add("Game", "STARTED", enter)
-- The match of a custom room is the same scene as its lobby, but another place.
Events.add("Room", "MATCH_STARTED", leave_place)
on("Host", "SPLASH_FILM_DONE", places.HotUpdate)

on("Game", "PLAY", function()
  Tutorial.Offer(go "GameLogin")
end)
on("Game", "START", start_match)
on("Game", "START_SOLO", start_alone)
on("Game", "START_TIME_TRIAL", function(level) TimeTrial.Start(level) end)
on("Game", "LEAVE_MATCH", function()
  if exits[here()] and not Tutorial.IsRunning() then
    exits[here()].go()
  else
    Loading.Scene("GameLogin")
  end
end)
on("Host", "GOTO_BATTLE_END_SCENE_AND_POP_DLG", function() Events.fire("Game", "MATCH_OVER") end)
on("Game", "MATCH_OVER", function()
  -- For some game modes the host has already opened another panel.
  if Bridge.GetMode().ResultPanel == "" then
    Panels.Open("UIPanelMatchOver", Layer.Screen)
  end
end)
-- When players are out of a wide level, they can choose whom to watch.
on("Team1WatchBattle", "SetBtnCameraStatus", function(is_shown)
  if not is_shown then
    Panels.Close("UIPanelWatch")
  elseif not Panels.IsOpen("UIPanelWatch") then
    Panels.Open("UIPanelWatch", Layer.Hud)
  end
end)

-- In modes with hearts, the host reports those of each player before the first level.
local hearts
on("uib", "WildMelleMode_RefreshData", function(player)
  if not hearts or not hearts.gameObject then
    hearts = Panels.Open("UIPanelHearts", Layer.Hud)
    hearts:UpdatePlayer(player)
  end
end)

on("Game", "PLAY_AGAIN", function()
  if here() == "GameLobby" then
    Rooms.play_again(go "GameLobby")
  else
    Loading.Scene(here())
  end
end)
-- A race on a player's map; best is empty if there was no faster run.
on("MapRunner", "FINISHED", function(time, best)
  Panels.Open("UIPanelRunOver", Layer.Screen, Utils.GetLangWords("Your time: {0}", time),
    best == "" and Utils.GetLangWords("Your fastest run so far!") or Utils.GetLangWords("Your fastest run took {0}.", best), exits[here()] and exits[here()].words)
end)
on("Game", "SKIN_GALLERY", go "SkinGallery")

local function tell_and_leave(title, detail)
  local function leave() Events.fire("Game", "LEAVE_MATCH") end
  Dialogs.open { title = title, detail = detail, yes = "OK", on_yes = leave, on_dismiss = leave }
end

-- The physics of a fighter have failed, so nobody can win this match any more.
on("Host", "GLOBAL_ERROR_PHYSICS_CHARACTER", function(code)
  tell_and_leave("That match fell to pieces", Utils.GetLangWords("A fighter can't be put together again, so nobody wins this one. ({0})", code))
end)
on("Battle", "BATTLE_BE_KICKED", function() tell_and_leave("The host removed you", "You can't rejoin that room.") end)

on("Misc", "GAME_LOGIN_GAME_SELECTOR_ENTER", function() Panels.Open("UIPanelModes", Layer.Screen) end)
on("Misc", "GAME_LOGIN_HERO_WAY_ENTER", function() start_match(1, 0) end)

on("Misc", "GAME_LOGIN_MAP_EDITOR_ENTER", go "MapEditorEntry")

-- What the back key does in each scene if no panel handles it. Outside of the game's own scenes it quits the program.
local back = {
  GameLogin = Dialogs.confirm_quit,
  SkinGallery = go "GameLogin",
  GameLobby = function() Panels.Open("UIPanelSettings2", Layer.Menu, true) end,
  GameOfflineMode = TimeTrial.Pause,
  MapEditor = function() Events.fire("map_editor", "open_settings") end,
  MapPreview = function()
    if Tutorial.IsRunning() then
      Tutorial.ConfirmLeave()
    else
      Loading.Scene("GameLogin")
    end
  end,
}

Events.add("Game", "QUITGAME", function()
  if back[here()] then
    back[here()]()
  elseif not places[here()] then
    EngineApi.Application.Quit()
  end
end)
