-- Connects to the server and stays connected: the account logs in with each new connection. Online.me is the player's profile, nil while offline;
-- Online.last_profile is the last known one.
require "net.rpc"

local Bridge = CS.LuaCodeBridge

local CONNECTED = 2
local MOMENT = 1.5
-- Seconds between pings outside of matches.
local HEART_BEAT = 60

-- Why a server can refuse a login.
local REFUSALS = {
  full = "The server is full. Until somebody leaves, you can play offline.",
  token = "This server can't let you in: you reach it through another address, or it is older than your game. You can still play offline.",
  failed = "The server has a problem; its log says which. You can still play offline.",
}

-- Online.refusal says why the player can't get online, as long as that is so; nil while the game looks for the server.
Online = {}

-- Returns why the player can't meet others now.
function Online.offline_reason()
  local why = CS.ServerAddress.Problem
  return why ~= "" and Utils.GetLangWords(why, CS.ServerAddress.ProblemFile)
    or not CS.ServerAddress.IsKnown and "You are offline."
    or Online.refusal
    or "No server found. You can still play offline."
end

-- The player is told only once that there is no server, until there was one again.
local has_told

-- The player's name on this machine; the first one is random.
function Online.name()
  local name = Bridge.ProcessPlayerName(EngineApi.Preferences.GetString(CS.PlayerNameList.Key, ""))
  return name ~= "" and name or CS.PlayerNameList.Draw()
end

-- Players can have another name in matches.
local function wear(name)
  local data = CS.StaticData
  if data.battle_name == data.name then
    data.battle_name = name
  end
  data.name = name
end

-- Players have a name and a colour offline, too, and keep them when they get online.
Events.add("Game", "STARTED", function()
  if CS.StaticData.colorId == 0 then
    local colour = EngineApi.Preferences.GetInt("color", math.random(#CS.WCommonDefine.RoleColors))
    CS.StaticData.SetColorID(colour)
    EngineApi.Preferences.SetInt("color", colour)
  end
  if CS.StaticData.name == "" then
    wear(Online.name())
  end
end)

function Online.rename(name)
  name = Bridge.ProcessPlayerName(name)
  if name == "" then
    return
  end
  EngineApi.Preferences.SetString(CS.PlayerNameList.Key, name)
  EngineApi.Preferences.Save()
  wear(name)
  Bridge.GameMgrRenameSelf()
  if Online.me and Online.me.name ~= name then
    Online.save { name = name }
  end
end

-- Rooms give players another colour if somebody already has theirs.
function Online.recolour(colour)
  CS.StaticData.SetColorID(colour)
  EngineApi.Preferences.SetInt("color", colour)
  EngineApi.Preferences.Save()
  if Online.me and Online.me.color ~= colour then
    Online.save { color = colour }
  end
end

-- Changes the server; the empty address means one on this machine.
function Online.change_server(address)
  if address == CS.ServerAddress.Chosen then
    return
  end
  if address ~= "" and not CS.ServerAddress.Read(address) then
    ShowToast("That isn't a valid address.")
    return
  end
  has_told, Online.refusal = false, nil
  Bridge.ChangeServer(address)
end

local function take(profile)
  Online.me, Online.last_profile = profile, profile
  local data = CS.StaticData
  data.SetUUID(tostring(profile.uuid))
  data.name, data.battle_name = profile.name, profile.battle_name ~= "" and profile.battle_name or profile.name
  data.head, data.sex, data.lv = profile.head, profile.sex, profile.lv
  data.battle_season_t1_score = profile.score
  data.SetColorID(profile.color)
  EngineApi.Preferences.SetInt("color", profile.color)
end

-- Whether the platform library knows the player.
local is_ready

local function tell(why)
  if not has_told then
    has_told = true
    -- The friends' panel shows it all the time, and a toast would cover its buttons.
    if not Panels.IsOpen("UIPanelFriends") then
      ShowToast(why)
    end
  end
end

-- Counts changes of the connection, so that a late answer isn't taken for one on the new connection.
local link_changes = 0

local login

local question

-- Home servers sometimes get new addresses, and returning players want their account. Only the player knows whether it is the same server.
local function ask_whether_known()
  if question and not question.is_answered then
    return
  end
  local earlier = CS.GuestKeys.Earlier()
  local function ask(i)
    if i >= #earlier then
      CS.GuestKeys.BeginAnew()
      login()
      return
    end
    local where = earlier[i]
    question = Dialogs.open_in_hub {
      title = "This server's address is new",
      detail = where == "here" and "Is it the server that used to be on this computer? If so, you keep your account."
        or Utils.GetLangWords("Is it the server that used to be at {0}? If so, you keep your account.", where:gsub("^http://", ""):gsub(":8110$", "")),
      yes = "Yes, it moved", no = "No, it's new", has_cross = false,
      on_yes = function()
        CS.GuestKeys.KeepFrom(where)
        login()
      end,
      on_no = function() ask(i + 1) end,
    }
  end
  ask(0)
end

local function refuse(failure, changes)
  EngineApi.Debug.LogWarning("The gateway doesn't let us in: " .. failure)
  Online.refusal = REFUSALS[failure]
  if Online.refusal then
    -- The server closes the connection after a while; then the login is tried again.
    tell(Online.offline_reason())
  end
  if failure == "offline" and changes == link_changes then
    Bridge.RpcClientTryDisconnected()
  end
end

local function enter(token)
  local changes = link_changes
  Rpc.request("player.login", { token = token, name = Online.name(), left_behind = Bridge.UpdateLeftBehind() }, function(answer, failure)
    if not answer then
      refuse(failure, changes)
      return
    end
    -- All later messages are encrypted with it.
    Bridge.RpcClientSetTrustMeString(answer.trust)
    local colour = EngineApi.Preferences.GetInt("color", answer.profile.color)
    take(answer.profile)
    CS.Account._HasLogin = true
    has_told, Online.refusal = false, nil
    Bridge.MainThreadStartHeartBeat(HEART_BEAT)
    -- The player may have changed these while offline.
    Online.rename(Online.name())
    Online.recolour(colour)
    Events.fire("Online", "LOGIN", answer)
  end)
end

-- The server sends a new challenge on each connection, which only the player's key for that server can answer. It is also told how this game reaches it,
-- since friends elsewhere use other addresses than it sees.
function login()
  if not is_ready or not Bridge.RpcClientIsConnected() then
    return
  end
  local changes = link_changes
  Rpc.request("player.question", { route = CS.ServerAddress.Route }, function(answer, failure)
    if not answer then
      refuse(failure, changes)
    elseif changes == link_changes then
      local token = CS.GuestKeys.Answer(answer.question, answer.store or 0)
      if token then
        if question then
          -- The question was about the previous server, and the answer would be applied to this one.
          Dialogs.withdraw(question)
        end
        enter(token)
      else
        ask_whether_known()
      end
    end
  end)
end

-- Saves changes to the player's profile.
function Online.save(changes, done)
  Rpc.request("player.save", changes, function(answer, failure)
    if answer then
      take(answer.profile)
    end
    if done then
      done(answer ~= nil, failure)
    end
  end)
end

local function tell_offline()
  if not Online.me then
    tell(Online.offline_reason())
  end
end

Events.add("Account", "READY", function()
  is_ready = true
  login()
end)

Events.add("Net", "ON_RPC_SERVER_STATUS_CHANGE", function(status)
  link_changes = link_changes + 1
  if status == CONNECTED then
    login()
  elseif Online.me then
    Online.me = nil
    Events.fire("Online", "DISCONNECTED")
  end
end)

-- Tells friends whether the player can be invited. The server itself only knows who is in its rooms.
local PLACES = { GameLogin = "hub", GameLobby = "battle" }
local told_place

local function place()
  return PLACES[EngineApi.SceneManager.activeScene.name] or "busy"
end

-- If a server's machine was switched off, the connection isn't closed. Only a missing answer tells.
local function ping()
  local me = Online.me
  if me then
    told_place = place()
    Rpc.request("player.ping", { place = told_place }, function(_, failure)
      -- After another login there is another connection.
      if failure == "offline" and Online.me == me then
        Bridge.RpcClientTryDisconnected()
      end
    end)
  end
end

Events.add("Net", "RPC_CLIENT_TICK", ping)
Events.add("Host", "NONE_BATTLE_HEART_BEAT", ping)
Events.add("Online", "LOGIN", ping)
Events.add("Scene", "LOADED", function()
  if place() ~= told_place then
    ping()
  end
end)

-- The same account has logged in from another window or computer.
local ELSEWHERE = "You are playing in another window now."

-- Players who want to meet others don't wait for the next automatic attempt, and take over the account if another window has it.
function Online.reconnect()
  if Online.refusal == ELSEWHERE then
    Online.refusal = nil
    Bridge.GatewayServerDisable(false)
  end
  if not Online.me then
    Bridge.TryCheckGatewayStatus()
  end
end

-- The game goes on looking for the server by itself.
Events.add("Net", "GATEWAY_NET_ERROR", function()
  Online.refusal = CS.ServerAddress.Chosen ~= "" and "The server isn't responding. You can still play offline." or "No server found. You can still play offline."
  -- Later, since the town may still be loading.
  CS.Timers.ins:SetTimeoutSteady(MOMENT, tell_offline)
end)

local function turn_away(why)
  Online.refusal = why
  ShowToast(why)
end

Events.add("Net", "GATEWAY_UNABLE", function(why) turn_away(why or "The server is closed for now.") end)
Events.add("Net", "GATEWAY_VERSION_OUT", function() turn_away("The server needs a newer version of the game.") end)

Events.add("lobby", "bye", function(why)
  if why.why ~= "elsewhere" then
    -- It may come back; until then no other message is needed.
    has_told = true
    ShowToast("The server has shut down.")
    return
  end
  Bridge.GatewayServerDisable()
  Bridge.RpcClientTryDisconnected()
  turn_away(ELSEWHERE)
end)
