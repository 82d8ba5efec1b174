-- Matches with others: found by the server, or in rooms that players make.
require "net.online"
require "net.wish"

local Bridge = CS.LuaCodeBridge

Rooms = {}

-- The game modes by number, and the host's function for joining each.
local CREATED, TEAMS, WILD = 3, 4, 5
local selectors = {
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

-- Rooms.current is the room that the player is in or was in last; its number opens it again for the next match. Nil for a match alone.

-- Players who join a custom room get to its lobby in the town, or into a running level. The curtain hides the loading of either, but no dialogs.
local has_level

Events.add("Battle", "LEVEL_ARRIVED", function() has_level = true end)

local function is_stage_missing()
  return not has_level and not Panels.IsOpen("UIPanelBattleLobbyJoinOrCreateRoom") and not Panels.IsOpen("UIPanelDialog")
end

-- Joins a room in which the server has reserved a seat.
function Rooms.enter(entry)
  Rooms.current = entry
  Events.fire("Rooms", "ENTER")
  local data = CS.StaticData
  data.ClearAIData()
  for _, bot in ipairs(entry.bots) do
    data.hasAiPlayer = true
    data.SetAIData(unpack(bot))
  end
  local arguments = { entry.ip, entry.port, entry.rid, entry.vid, entry.token }
  if entry.mode == TEAMS then
    table.insert(arguments, 1, entry.id_in_room)
  elseif entry.mode >= WILD then
    table.insert(arguments, entry.hole)
  end
  if entry.mode == CREATED then
    has_level = false
    Loading.ShowWhile(is_stage_missing)
  end
  Bridge[selectors[entry.mode]](unpack(arguments))
end

-- The player whom this one wanted to meet isn't coming.
local is_lost = false

-- Ends the player's request, or leaves the room, if it was only meant for somebody who isn't coming.
function Rooms.handle_no_show(news)
  if news.wish and MatchRequest.is_latest(news) then
    -- While the room's scene is loading, the player can't go back; that happens afterwards.
    is_lost = not MatchRequest.finish_if_current(news) and Rooms.current ~= nil
    MatchRequest.leave_match()
  end
end

Events.add("Scene", "LOADED", function()
  if is_lost then
    is_lost = false
    MatchRequest.leave_match()
  end
end)

-- Tells the player why there is no seat.
local function tell(failure)
  ShowToast(Rooms.refusals[failure] or not Online.me and Online.offline_reason() or "That didn't work. Try again.")
  MatchRequest.leave_match()
end

-- Tells the player why somebody can't be invited.
local function tell_call(person, failure)
  ShowToast(failure == "soon" and "{0} has just been invited. Give them a moment." or failure == "rooms" and Rooms.refusals.rooms or "{0} can't join.",
    person.name)
end

local function new_room()
  return { name = Utils.GetLangWords("{0}'s room", Online.name()) }
end

function Rooms.create()
  MatchRequest.send("room.create", new_room(), nil, tell)
end

function Rooms.join(vid)
  MatchRequest.send("room.join", { vid = vid }, nil, tell)
end

-- Invites somebody into the player's room.
function Rooms.invite_to_room(person, vid)
  Rpc.request("room.invite", { uuid = person.uuid, vid = vid }, function(_, failure)
    if failure then
      tell_call(person, failure)
    end
  end)
end

local function asked(person)
  return Utils.GetLangWords("{0} has been asked to let you in", person.name)
end

-- Creates a room and invites somebody. If they have already invited this player, the two meet there; if they are in a room, this player asks to be let in.
function Rooms.create_and_invite(person)
  local room = new_room()
  room.call = person.uuid
  MatchRequest.send("room.create", room, asked(person), function(failure) tell_call(person, failure) end)
end

-- Asks to be let into somebody's room.
function Rooms.request_to_join(person)
  MatchRequest.send("room.knock", { uuid = person.uuid }, asked(person), tell)
end

-- Invites somebody into a match, and waits for them. Level is 0 for any. Both get into the same match, and into the same team if there are teams. The code
-- by which they meet is made up by the server; only earlier servers need the one from here.
function Rooms.invite_to_match(person, mode, level)
  MatchRequest.send("room.match", { mode = mode, level = level, with = tostring(Online.me.uuid), call = person.uuid, alone = true },
    MatchRequest.get_waiting_text({ person.name }), function(failure) tell_call(person, failure) end)
end

-- Accepts a friend's invitation.
function Rooms.accept_invitation(call)
  MatchRequest.send("room.answer", { uuid = call.from, yes = true }, MatchRequest.get_waiting_text({ call.name }), tell)
end

local function play_alone(mode, level)
  Rooms.current = nil
  Events.fire("Game", "START_SOLO", mode, level or 0)
end

-- Looks for players for this mode; if there are none, the match is against bots.
function Rooms.find_match(mode)
  MatchRequest.send("room.match", { mode = mode, alone = true }, "Looking for players…", function() play_alone(mode) end)
end

-- Starts another match of the same kind. The server lets players of the last one wait for each other.
function Rooms.play_again(alone)
  local last = Rooms.current
  if not last then
    alone()
  elseif last.mode == CREATED then
    Rooms.join(last.vid)
  else
    Rooms.find_match(last.mode)
  end
end

-- The player goes to the town, or is there already, so nobody needs to wait for them any more.
function Rooms.leave()
  if Rooms.current and Online.me then
    Rpc.request("room.cancel", { fallen_from = Rooms.is_disconnected() and Rooms.current.rid or nil })
  end
  Rooms.current = nil
end

-- The room from which the player was disconnected. They are asked whether they want to rejoin it as soon as they are in the town and online. Players who
-- leave on purpose aren't asked, but find it in the list of rooms. An empty table stands for a room that the game doesn't know, as after a restart; nil
-- means that the server has answered.
local fallen_from = {}

-- Whether the connection to the present room is lost. The server may not have noticed yet.
function Rooms.is_disconnected()
  return Rooms.current ~= nil and Rooms.current == fallen_from
end

-- The question whether the player wants to rejoin.
local offer

function Rooms.offer_rejoin()
  local asked_for = fallen_from
  if not asked_for or not Online.me or not Dialogs.is_in_hub() then
    return
  end
  Rpc.request("room.list", { fallen_from = asked_for.rid }, function(answer)
    -- The connection may be lost, another request may have been faster, or the player may have been disconnected again.
    if not answer or asked_for ~= fallen_from then
      return
    end
    fallen_from = nil
    local room = answer.rooms[1]
    if room and room.missed then
      offer = Dialogs.open_in_hub {
        title = room.playing and "Your match is still on" or "Your room is still open", detail = "Your place is still free.", yes = "Rejoin", no = "Not now",
        on_yes = function()
          MatchRequest.send("room.join", { vid = room.vid }, nil, function(failure) tell(failure == "gone" and "late" or failure) end)
        end,
      }
    elseif answer.lost then
      ShowToast("Your match goes on without you: you can't rejoin races, brawls, duels and boss fights.")
    elseif answer.over and asked_for.mode == CREATED then
      -- For matches of other kinds, the message about the rewards says it.
      ShowToast("Your match is over.")
    end
  end)
end

-- If the player leaves the town without an answer, the server is asked again when they are back.
Events.add("UI", "ContextChanged", function()
  if offer and not offer.is_answered then
    Dialogs.withdraw(offer)
    fallen_from = {}
  end
end)

-- At once, or friends could still accept an invitation to a place that the player is leaving.
Events.add("Game", "LEAVE_MATCH", Rooms.leave)
Events.add("Online", "LOGIN", Rooms.offer_rejoin)
Events.add("Net", "ON_BATTLE_SERVER_DISCONNECTED", function() fallen_from = Rooms.current or {} end)

Events.add("Room", "INVITE", function(vid)
  Panels.Open("UIPanelFriends", Layer.Screen, vid)
end)

Events.add("lobby", "enter", function(entry)
  if MatchRequest.finish_if_current(entry) then
    -- The next screen shows who is coming.
    Panels.Close("UIPanelToast")
    Rooms.enter(entry)
  end
end)

-- Nobody else wants to play this now. The match is played on this machine, where it can be paused.
Events.add("lobby", "alone", function(news)
  if MatchRequest.finish_if_current(news) then
    play_alone(news.mode, news.level)
  end
end)

Events.add("lobby", "full", function(news)
  if MatchRequest.finish_if_current(news) then
    ShowToast(Rooms.refusals.rooms)
    MatchRequest.leave_match()
  end
end)
