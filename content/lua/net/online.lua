-- Connects to the server and stays connected: the account logs in with each new connection. Online.me is the player's profile, nil while offline;
-- Online.last_profile is the last known one.
require "net.rpc"

local Bridge = CS.LuaCodeBridge

local CONNECTED = 2
-- Seconds before the player is notified that there is no server.
local OFFLINE_TOAST_DELAY = 1.5
-- Seconds between pings from this timer; the C# code also asks for them with RPC_CLIENT_TICK.
local PING_INTERVAL = 60

-- Why a server can refuse a login.
local REFUSALS = {
  full = "The server is full. Until somebody leaves, you can play offline.",
  token = "This server can't let you in: you reach it through another address, or it is older than your game. You can still play offline.",
  failed = "The server has a problem; its log says which. You can still play offline.",
}

local NO_SERVER = "No server found. You can still play offline."

-- Online.problem says why the player can't get online; nil while they are online, and until the first search for the server has failed.
Online = { OUTDATED = "The server needs a newer version of the game." }

-- Returns the reason why the player can't meet others now.
function Online.offline_reason()
  local reason = CS.ServerAddress.Problem
  return reason ~= "" and Translate(reason, CS.ServerAddress.ProblemFile)
    or not CS.ServerAddress.HasServer and "You are offline."
    or Online.problem
    or NO_SERVER
end

-- Whether the player was notified of the problem with the connection; reset by the next login, or if the player changes the server.
local was_problem_shown

-- The player's name on this machine; the first one is random.
function Online.name()
  local name = Bridge.ProcessPlayerName(EngineApi.Preferences.GetString(CS.PlayerNameList.Key, ""))
  return name ~= "" and name or CS.PlayerNameList.SaveRandomName()
end

-- Other players' scripts may also get a separate battle_name, which stays as it is.
local function apply_name(name)
  local data = CS.StaticData
  if data.battle_name == data.name then
    data.battle_name = name
  end
  data.name = name
end

-- Players have a name and a color offline, too, and keep them when they get online.
Events.add("Game", "STARTED", function()
  if CS.StaticData.colorId == 0 then
    local color = EngineApi.Preferences.GetInt("color", math.random(#CS.WCommonDefine.RoleColors))
    CS.StaticData.SetColorID(color)
    EngineApi.Preferences.SetInt("color", color)
  end
  if CS.StaticData.name == "" then
    apply_name(Online.name())
  end
end)

function Online.rename(name)
  name = Bridge.ProcessPlayerName(name)
  if name == "" then
    return
  end
  EngineApi.Preferences.SetString(CS.PlayerNameList.Key, name)
  EngineApi.Preferences.Save()
  apply_name(name)
  Bridge.GameMgrRenameSelf()
  if Online.me and Online.me.name ~= name then
    Online.save { name = name }
  end
end

-- Rooms give players another color if somebody already has theirs.
function Online.recolor(color)
  CS.StaticData.SetColorID(color)
  EngineApi.Preferences.SetInt("color", color)
  EngineApi.Preferences.Save()
  if Online.me and Online.me.color ~= color then
    Online.save { color = color }
  end
end

-- Changes the server; the empty address means one on this machine.
function Online.change_server(address)
  if address == CS.ServerAddress.Chosen then
    return
  end
  if address ~= "" and not CS.ServerAddress.Parse(address) then
    ShowToast("That isn't a valid address.")
    return
  end
  was_problem_shown, Online.problem = false, nil
  Bridge.ChangeServer(address)
end

local function apply_profile(profile)
  Online.me, Online.last_profile = profile, profile
  local data = CS.StaticData
  data.SetUUID(tostring(profile.uuid))
  data.name, data.battle_name = profile.name, profile.battle_name ~= "" and profile.battle_name or profile.name
  data.head, data.sex, data.lv = profile.head, profile.sex, profile.lv
  data.battle_season_t1_score = profile.score
  data.SetColorID(profile.color)
  EngineApi.Preferences.SetInt("color", profile.color)
end

-- Whether the platform's SDK has logged the player in.
local is_platform_ready

local function show_problem_once(reason)
  if not was_problem_shown then
    was_problem_shown = true
    -- The friends' panel shows it all the time, and a toast would cover its buttons.
    if not Panels.is_open("UIPanelFriends") then
      ShowToast(reason)
    end
  end
end

-- Changes when the connection is made or lost, so that a late response isn't applied to a new connection.
local connection_id = 0

local start_login

local address_dialog

-- Whether the player was asked since the start of the game.
local was_asked_about_address = false

-- Servers at home sometimes get a new address, and returning players want their account. Only the player knows whether it is the same server.
local function ask_about_address()
  was_asked_about_address = true
  local earlier_addresses = CS.GuestKeys.GetEarlierAddresses()
  local function ask(i)
    if i >= #earlier_addresses then
      if not Online.me then
        CS.GuestKeys.CreateAccount()
        start_login()
      end
      return
    end
    local address = earlier_addresses[i]
    address_dialog = Dialogs.open_in_hub {
      title = "This server's address is new",
      detail = address == "here" and "Is it the server that used to be on this computer? If so, you keep your account."
        or Translate("Is it the server that used to be at {0}? If so, you keep your account.", address:gsub("^http://", ""):gsub(":8110$", "")),
      yes = "Yes, it moved", no = "No, it's new", has_cross = false,
      on_yes = function()
        CS.GuestKeys.UseAccountFrom(address)
        if Online.me then
          -- The game connects again by itself, then with the other account.
          Bridge.RpcClientTryDisconnected()
        else
          start_login()
        end
      end,
      on_no = function() ask(i + 1) end,
      on_dismiss = function()
        -- There is no login without an answer.
        if not Online.me then
          ask(i)
        end
      end,
    }
  end
  ask(0)
end

-- The level that a new account reaches in about an evening.
local MAX_NEW_LEVEL = 3

-- Players who have mistaken their server for a new one have left their account behind. So they are asked again at the next start of the game, as long as they
-- would lose little.
local function offer_account_left_behind()
  -- The connection may be lost again already.
  local is_new = Online.me and Online.me.lv <= MAX_NEW_LEVEL
  if is_new and not was_asked_about_address and CS.GuestKeys.HasEarlierAccount then
    ask_about_address()
  end
end

local function on_login_failed(failure, id)
  EngineApi.Debug.LogWarning("The gateway doesn't let us in: " .. failure)
  Online.problem = REFUSALS[failure]
  if Online.problem then
    -- The server closes the connection after a while; then the login is tried again.
    show_problem_once(Online.offline_reason())
  end
  if failure == "no_response" and id == connection_id then
    Bridge.RpcClientTryDisconnected()
  end
end

-- left_behind: the update that this game skips, because it crashed with it. The server logs that.
-- fight_digest: differs between games whose players would see different fights. The server tells them when they meet.
local function send_login(token)
  local id = connection_id
  Rpc.request("player.login", {
    token = token, name = Online.name(), left_behind = Bridge.GetSkippedUpdate(), fight_digest = Bridge.GetFightDigest(),
  }, function(answer, failure)
    if not answer then
      on_login_failed(failure, id)
      return
    end
    -- All later messages are encrypted with it.
    Bridge.RpcClientSetTrustMeString(answer.trust)
    local color = EngineApi.Preferences.GetInt("color", answer.profile.color)
    apply_profile(answer.profile)
    CS.Account._HasLogin = true
    was_problem_shown, Online.problem = false, nil
    Bridge.MainThreadStartHeartBeat(PING_INTERVAL)
    -- The player may have changed these while offline.
    Online.rename(Online.name())
    Online.recolor(color)
    Events.fire("Online", "LOGIN", answer)
    offer_account_left_behind()
  end)
end

-- On each connection the server sends a new challenge, which only the player's key for that server can answer. The request says at which address this game
-- reaches the server, since friends elsewhere use other addresses than the server itself sees.
function start_login()
  if not is_platform_ready or not Bridge.RpcClientIsConnected() then
    return
  end
  local id = connection_id
  Rpc.request("player.question", { route = CS.ServerAddress.Route }, function(answer, failure)
    if not answer then
      on_login_failed(failure, id)
    elseif id == connection_id then
      local token = CS.GuestKeys.SignChallenge(answer.question, answer.store or 0)
      if token then
        send_login(token)
      else
        ask_about_address()
      end
    end
  end)
end

local last_save_id = 0

-- Saves changes to the player's profile.
function Online.save(changes, done)
  for field, value in pairs(changes) do
    Online.me[field] = value
  end
  last_save_id = last_save_id + 1
  local id = last_save_id
  Rpc.request("player.save", changes, function(answer, failure)
    -- An earlier answer lacks the later changes.
    if answer and id == last_save_id then
      apply_profile(answer.profile)
    end
    if done then
      done(answer ~= nil, failure)
    end
  end)
end

local function show_offline()
  if not Online.me then
    show_problem_once(Online.offline_reason())
  end
end

Events.add("Platform", "READY", function()
  is_platform_ready = true
  start_login()
end)

Events.add("Net", "ON_RPC_SERVER_STATUS_CHANGE", function(status)
  connection_id = connection_id + 1
  if address_dialog then
    -- Its answer would be applied to the next server.
    Dialogs.withdraw(address_dialog)
  end
  if status == CONNECTED then
    start_login()
  elseif Online.me then
    Online.me = nil
    Events.fire("Online", "DISCONNECTED")
  end
end)

-- Where the player is, so that friends see whether they can invite them. The server itself only knows who is in its rooms.
local LOCATIONS = { GameLogin = "hub", GameLobby = "battle" }
local sent_location

local function get_location()
  return LOCATIONS[EngineApi.SceneManager.activeScene.name] or "busy"
end

-- Sends the location, and checks the connection, since only a missing response shows that the server's machine was switched off.
local function ping()
  local me = Online.me
  if me then
    sent_location = get_location()
    Rpc.request("player.ping", { place = sent_location }, function(_, failure)
      -- After another login there is another connection.
      if failure == "no_response" and Online.me == me then
        Bridge.RpcClientTryDisconnected()
      end
    end)
  end
end

Events.add("Net", "RPC_CLIENT_TICK", ping)
Events.add("Host", "NONE_BATTLE_HEART_BEAT", ping)
Events.add("Online", "LOGIN", ping)
Events.add("Scene", "LOADED", function()
  if get_location() ~= sent_location then
    ping()
  end
end)

-- The same account has logged in from another window or computer.
local IN_OTHER_WINDOW = "You are playing in another window now."

-- Connects now instead of at the next automatic attempt, and takes over the account if another window is using it.
function Online.reconnect()
  if Online.problem == IN_OTHER_WINDOW then
    Online.problem = nil
    Bridge.GatewayServerDisable(false)
  end
  if not Online.me then
    Bridge.TryCheckGatewayStatus()
  end
end

-- The game goes on looking for the server by itself.
Events.add("Net", "GATEWAY_NET_ERROR", function()
  Online.problem = CS.ServerAddress.Chosen ~= "" and "The server isn't responding. You can still play offline." or NO_SERVER
  -- Later, since the town may still be loading.
  CS.Timers.ins:SetTimeoutSteady(OFFLINE_TOAST_DELAY, show_offline)
end)

local function set_and_show_problem(reason)
  Online.problem = reason
  ShowToast(reason)
end

Events.add("Net", "GATEWAY_UNABLE", function(reason) set_and_show_problem(reason or "The server is closed for now.") end)
Events.add("Net", "GATEWAY_VERSION_OUT", function() set_and_show_problem(Online.OUTDATED) end)

Events.add("lobby", "bye", function(message)
  if message.why ~= "elsewhere" then
    -- The server may restart; until then no other toast is needed.
    was_problem_shown = true
    ShowToast("The server has shut down.")
    return
  end
  Bridge.GatewayServerDisable()
  Bridge.RpcClientTryDisconnected()
  set_and_show_problem(IN_OTHER_WINDOW)
end)
