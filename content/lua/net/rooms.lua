-- Matches with others: found by the server, or in rooms that players make.
require "net.online"
require "net.match_request"

local Bridge = CS.LuaCodeBridge

Rooms = {}

-- The game modes by number, and the C# function for joining each.
local CUSTOM_ROOM, TEAMS, BRAWL = 3, 4, 5
local enter_functions = {
  "GameSelectorTeam1", "GameSelectorParkour", "GameSelectorJoinRoom", "GameSelectorTeam2V2Go", "GameSelectorWildMelee", "GameSelectorMeleePK",
}

Rooms.refusals = {
  full = "That room is full.",
  gone = "There is no such room.",
  banned = "You can't rejoin that room.",
  left = "Nobody is waiting for you there any more.",
  soon = "Not so fast! Try again in a moment.",
  rooms = "All rooms are taken. Try again in a moment.",
  late = "You are too late: your match is over, or in its last level.",
}

-- Rooms.current is the room that the player is in or was in last, so that they can play there again. Nil for a solo match. It is what the server has sent:
-- rid is the room's id, vid the number that players see, and hole for how many seconds at the end a black hole is active.

-- In a custom room, players first see its lobby or a running level. The loading screen stays until either is loaded, but must not hide a dialog.
local is_level_loaded

Events.add("Battle", "LEVEL_LOADED", function() is_level_loaded = true end)

local function is_room_loading()
  return not is_level_loaded and not Panels.is_open("UIPanelBattleLobbyJoinOrCreateRoom") and not Panels.is_open("UIPanelDialog")
end

-- Joins a room in which the server has reserved a seat.
function Rooms.enter(room)
  Rooms.current = room
  Events.fire("Room", "ENTER")
  local data = CS.StaticData
  data.ClearAIData()
  for _, bot in ipairs(room.bots) do
    data.hasAiPlayer = true
    data.SetAIData(unpack(bot))
  end
  local arguments = { room.ip, room.port, room.rid, room.vid, room.token }
  if room.mode == TEAMS then
    table.insert(arguments, 1, room.id_in_room)
  elseif room.mode >= BRAWL then
    table.insert(arguments, room.hole)
  end
  if room.mode == CUSTOM_ROOM then
    is_level_loaded = false
    Loading.show_while(is_room_loading)
  end
  Bridge[enter_functions[room.mode]](unpack(arguments))
end

-- Whether to leave the room as soon as its scene is loaded, since the player whom this one wanted to meet isn't coming.
local leaves_after_loading = false

-- Cancels the match request or leaves the room, if it was only meant for somebody who isn't coming.
function Rooms.stop_waiting(message)
  if message.wish and MatchRequest.is_latest(message) then
    -- While the room's scene is loading, the player can't leave; that happens afterwards.
    leaves_after_loading = not MatchRequest.finish_if_current(message) and Rooms.current ~= nil
    MatchRequest.leave_match()
  end
end

Events.add("Scene", "LOADED", function()
  if leaves_after_loading then
    leaves_after_loading = false
    MatchRequest.leave_match()
  end
end)

-- Shows why there is no seat for the player.
local function show_join_error(failure)
  ShowToast(Rooms.refusals[failure] or not Online.me and Online.offline_reason() or "That didn't work. Try again.")
  MatchRequest.leave_match()
end

-- Shows why somebody can't be invited.
local function show_invite_error(person, failure)
  ShowToast(failure == "soon" and "{0} has just been invited. Give them a moment."
    or (failure == "full" or failure == "rooms") and Rooms.refusals[failure] or "{0} can't join.", person.name)
end

local function build_room_request()
  return { name = Translate("{0}'s room", Online.name()) }
end

function Rooms.create()
  MatchRequest.send("room.create", build_room_request(), nil, show_join_error)
end

function Rooms.join(vid)
  MatchRequest.send("room.join", { vid = vid }, nil, show_join_error)
end

-- Invites somebody into the player's room.
function Rooms.invite_to_room(person, vid)
  Rpc.request("room.invite", { uuid = person.uuid, vid = vid }, function(_, failure)
    if failure then
      show_invite_error(person, failure)
    end
  end)
end

local function get_join_request_text(person)
  return Translate("{0} has been asked to let you in", person.name)
end

-- Creates a room and invites somebody. If they have already invited this player, the two meet there; if they are in a room, this player asks to join it.
function Rooms.create_and_invite(person)
  local room = build_room_request()
  room.call = person.uuid
  MatchRequest.send("room.create", room, get_join_request_text(person), function(failure) show_invite_error(person, failure) end)
end

-- Asks to join somebody's room.
function Rooms.request_to_join(person)
  MatchRequest.send("room.knock", { uuid = person.uuid }, get_join_request_text(person), show_join_error)
end

-- Invites somebody to a match, and waits for them. Level is 0 for any. Both get into the same match, and into the same team if there are teams. The server
-- creates the code by which they meet; only servers of earlier versions need the one from here, in the field "with".
function Rooms.invite_to_match(person, mode, level)
  MatchRequest.send("room.match", { mode = mode, level = level, with = tostring(Online.me.uuid), call = person.uuid, alone = true },
    MatchRequest.get_waiting_text({ person.name }), function(failure) show_invite_error(person, failure) end)
end

-- Accepts a friend's invitation.
function Rooms.accept_invitation(invitation)
  MatchRequest.send("room.answer", { uuid = invitation.from, yes = true }, MatchRequest.get_waiting_text({ invitation.name }), show_join_error)
end

-- The mode of a solo match for which no other players were found, though the next one may have some; nil if the player has chosen to play alone.
local searched_mode

local function play_solo(mode, level)
  Rooms.current, searched_mode = nil, (level or 0) == 0 and mode or nil
  Events.fire("Game", "START_SOLO_MATCH", mode, level or 0)
end

-- Looks for players for this mode; if there are none, the match is against bots.
function Rooms.find_match(mode)
  MatchRequest.send("room.match", { mode = mode, alone = true }, "Looking for players…", function() play_solo(mode) end)
end

-- Starts another match of the same kind. The server lets players of the last one wait for each other.
function Rooms.play_again(restart_solo)
  local last = Rooms.current
  if last and last.mode == CUSTOM_ROOM then
    Rooms.join(last.vid)
  elseif last or searched_mode then
    Rooms.find_match(last and last.mode or searched_mode)
  else
    restart_solo()
  end
end

-- The player is going to the town, or is there already, so nobody needs to wait for them any more.
function Rooms.leave()
  if Rooms.current and Online.me then
    Rpc.request("room.cancel", { fallen_from = Rooms.is_disconnected() and Rooms.current.rid or nil })
  end
  Rooms.current, searched_mode = nil, nil
end

-- The room to which the connection was lost. Players are asked whether they want to rejoin it as soon as they are in the town and online. Those who leave
-- on purpose aren't asked, but find the room in the list. An empty table stands for an unknown room, as after a restart; nil means that the server has
-- responded.
local lost_room = {}

-- Whether the connection to the current room is lost. The server may not have noticed yet.
function Rooms.is_disconnected()
  return Rooms.current ~= nil and Rooms.current == lost_room
end

-- The dialog that asks whether the player wants to rejoin.
local rejoin_dialog

function Rooms.offer_rejoin()
  local requested_room = lost_room
  if not requested_room or not Online.me or not Dialogs.is_in_hub() then
    return
  end
  Rpc.request("room.list", { fallen_from = requested_room.rid }, function(answer)
    -- The connection may be lost again, or an earlier request may already have been answered.
    if not answer or requested_room ~= lost_room then
      return
    end
    lost_room = nil
    -- The first room is marked as missed if the player can rejoin it. If not, the match goes on without them (lost), or has ended (over).
    local room = answer.rooms[1]
    if room and room.missed then
      rejoin_dialog = Dialogs.open_in_hub {
        title = room.playing and "Your match is still on" or "Your room is still open", detail = "Your place is still free.", yes = "Rejoin", no = "Not now",
        on_yes = function()
          MatchRequest.send("room.join", { vid = room.vid }, nil, function(failure) show_join_error(failure == "gone" and "late" or failure) end)
        end,
      }
    elseif answer.lost then
      ShowToast("Your match goes on without you: you can't rejoin races, brawls, duels and boss fights.")
    elseif answer.over and requested_room.mode == CUSTOM_ROOM then
      -- In other modes, the toast about the reward says it.
      ShowToast("Your match is over.")
    end
  end)
end

-- If the player leaves the town without an answer, the server is asked again when they return.
Events.add("UI", "SceneOrMatchChanged", function()
  if rejoin_dialog and not rejoin_dialog.is_done then
    Dialogs.withdraw(rejoin_dialog)
    lost_room = {}
  end
end)

-- Leaves at once, or friends could still accept an invitation to a room that the player is leaving.
Events.add("Game", "LEAVE_MATCH", Rooms.leave)
Events.add("Online", "LOGIN", Rooms.offer_rejoin)
Events.add("Net", "ON_BATTLE_SERVER_DISCONNECTED", function() lost_room = Rooms.current or {} end)

Events.add("Room", "INVITE", function(vid)
  Panels.open("UIPanelFriends", Layer.Screen, vid)
end)

Events.add("lobby", "enter", function(room)
  if MatchRequest.finish_if_current(room) then
    -- The next screen shows who is coming.
    Panels.close("UIPanelToast")
    Rooms.enter(room)
  end
end)

-- Nobody else wants to play this now, so the match runs on this machine, where it can be paused.
Events.add("lobby", "alone", function(message)
  if MatchRequest.finish_if_current(message) then
    play_solo(message.mode, message.level)
  end
end)

Events.add("lobby", "full", function(message)
  if MatchRequest.finish_if_current(message) then
    ShowToast(Rooms.refusals.rooms)
    MatchRequest.leave_match()
  end
end)
