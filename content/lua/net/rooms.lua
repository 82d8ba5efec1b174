-- Matches with others: found by the server, or in rooms that players make.
require "net.online"
require "net.wish"

local Bridge = CS.LuaCodeBridge

Rooms = {}

-- The modes of a battle by their numbers, and how one enters them.
local CREATED, TEAMS, WILD = 3, 4, 5
local selectors = {
  "GameSelectorTeam1", "GameSelectorParkour", "GameSelectorJoinRoom", "GameSelectorTeam2V2Go", "GameSelectorWildMelee", "GameSelectorMeleePK",
}

Rooms.refusals = {
  full = "That room is full.",
  gone = "There is no such room.",
  banned = "You can't rejoin that room.",
  left = "Nobody is waiting for you there any more.",
  soon = "Not so fast. Try again in a moment.",
  rooms = "All rooms are taken. Try again in a moment.",
  late = "You are too late: your match is over, or in its last level.",
}

-- Rooms.current is the room that one is in or was in last; its number opens it again for the next match. Nil for a match alone.

-- Whoever comes into a created room finds friends in the town, or in the middle of a level. Nobody sees either being built, but whatever there is to say.
local has_level

Events.add("Battle", "LEVEL_ARRIVED", function() has_level = true end)

local function is_stage_missing()
  return not has_level and not Panels.IsOpen("UIPanelBattleLobbyJoinOrCreateRoom") and not Panels.IsOpen("UIPanelDialog")
end

-- Goes into a room that the server has given a seat in.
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
    Loading.Cover(is_stage_missing)
  end
  Bridge[selectors[entry.mode]](unpack(arguments))
end

local function say(text, ...)
  Events.fire("ui", "pop_msg", Utils.GetLangWords(text, ...))
end

-- Whoever was to be there doesn't come.
local is_lost = false

-- What the player waits for, or already has a place in, is nothing without somebody who has gone.
function Rooms.lose(news)
  if news.wish and Wish.is_newest(news) then
    -- On the way there is no way back.
    is_lost = not Wish.take(news) and Rooms.current ~= nil
    Wish.go_home()
  end
end

Events.add("Scene", "LOADED", function()
  if is_lost then
    is_lost = false
    Wish.go_home()
  end
end)

-- Why there is no seat.
local function tell(failure)
  say(Rooms.refusals[failure] or not Online.me and Online.trouble() or "That didn't work. Try again.")
  Wish.go_home()
end

-- Why somebody can't be called.
local function tell_call(person, failure)
  say(failure == "soon" and "{0} has just been invited. Give them a moment." or failure == "rooms" and Rooms.refusals.rooms or "{0} can't join.", person.name)
end

local function new_room()
  return { name = Utils.GetLangWords("{0}'s room", Online.name()) }
end

function Rooms.create()
  Wish.ask("room.create", new_room(), nil, tell)
end

function Rooms.join(vid)
  Wish.ask("room.join", { vid = vid }, nil, tell)
end

-- Calls somebody into the room where one is.
function Rooms.call(person, vid)
  Rpc.ask("room.invite", { uuid = person.uuid, vid = vid }, function(_, failure)
    if failure then
      tell_call(person, failure)
    end
  end)
end

local function asked(person)
  return Utils.GetLangWords("{0} has been asked to let you in", person.name)
end

-- Makes a room and calls somebody into it. Whoever is being called from there goes to their room instead, and whoever finds them in one asks to be let in.
function Rooms.invite(person)
  local room = new_room()
  room.call = person.uuid
  Wish.ask("room.create", room, asked(person), function(failure) tell_call(person, failure) end)
end

-- Asks to be let into somebody's room.
function Rooms.knock(person)
  Wish.ask("room.knock", { uuid = person.uuid }, asked(person), tell)
end

-- Calls somebody to one's side, and waits for them. Level is 0 for any. The two get into one match, and into one team where there are some. By what they meet, the server
-- makes up; only earlier ones need a code from here.
function Rooms.play_with(person, mode, level)
  Wish.ask("room.match", { mode = mode, level = level, with = tostring(Online.me.uuid), call = person.uuid, alone = true },
    Wish.name_awaited({ person.name }), function(failure) tell_call(person, failure) end)
end

-- Goes to the side of a friend who has called.
function Rooms.accept(call)
  Wish.ask("room.answer", { uuid = call.from, yes = true }, Wish.name_awaited({ call.name }), tell)
end

local function play_alone(mode, level)
  Rooms.current = nil
  Events.fire("Game", "START_ALONE", mode, level or 0)
end

-- Plays with whoever wants the same, or alone when nobody does.
function Rooms.match(mode)
  Wish.ask("room.match", { mode = mode, alone = true }, "Looking for players…", function() play_alone(mode) end)
end

-- Another match of the same kind. The server lets those who were in the last one wait for each other.
function Rooms.again(alone)
  local last = Rooms.current
  if not last then
    alone()
  elseif last.mode == CREATED then
    Rooms.join(last.vid)
  else
    Rooms.match(last.mode)
  end
end

-- The player wants to be home, or is there already: nobody needs to wait for them any more.
function Rooms.leave()
  if Rooms.current and Online.me then
    Rpc.ask("room.cancel", { fallen_from = Rooms.has_fallen() and Rooms.current.rid or nil })
  end
  Rooms.current = nil
end

-- The room out of which the player has fallen. They are asked back into it as soon as they are home and online; whoever leaves on purpose isn't, and
-- finds it among the friends' rooms. An empty table stands for one that the game doesn't know, as after a new start; nil says that the server has
-- answered.
local fallen_from = {}

-- Whether the line to the present room has broken. The server may still take it for a living one.
function Rooms.has_fallen()
  return Rooms.current ~= nil and Rooms.current == fallen_from
end

-- The question.
local offer

function Rooms.offer_return()
  local asked_for = fallen_from
  if not asked_for or not Online.me or not Questions.is_home() then
    return
  end
  Rpc.ask("room.list", { fallen_from = asked_for.rid }, function(answer)
    -- The line may have gone before there was an answer, two may have asked, and the player may have fallen again.
    if not answer or asked_for ~= fallen_from then
      return
    end
    fallen_from = nil
    local room = answer.rooms[1]
    if room and room.missed then
      offer = Questions.at_home {
        title = room.playing and "Your match is still on" or "Your room is still open", detail = "Your place is still free.", yes = "Rejoin", no = "Not now",
        on_yes = function()
          Wish.ask("room.join", { vid = room.vid }, nil, function(failure) tell(failure == "gone" and "late" or failure) end)
        end,
      }
    elseif answer.lost then
      say("Your match goes on without you: you can't rejoin races, brawls, duels and boss fights.")
    elseif answer.over and asked_for.mode == CREATED then
      -- Of all others one hears what they have brought.
      say("Your match is over.")
    end
  end)
end

-- Whoever comes home again without an answer hears what is true by then.
Events.add("UI", "PlaceLeft", function()
  if offer and not offer.is_answered then
    Questions.withdraw(offer)
    fallen_from = {}
  end
end)

-- On the way friends would still say yes to a call that leads nowhere.
Events.add("Game", "LEAVE_MATCH", Rooms.leave)
Events.add("Online", "LOGIN", Rooms.offer_return)
Events.add("Net", "ON_BATTLE_SERVER_DISCONNECTED", function() fallen_from = Rooms.current or {} end)

Events.add("Room", "INVITE", function(vid)
  Panels.Open("UIPanelFriends", Layer.Screen, vid)
end)

Events.add("lobby", "enter", function(entry)
  if Wish.take(entry) then
    -- Who is coming is seen there.
    Panels.Close("UIPanelToast")
    Rooms.enter(entry)
  end
end)

-- Nobody else wants to play that now. A match of one's own can be paused.
Events.add("lobby", "alone", function(news)
  if Wish.take(news) then
    play_alone(news.mode, news.level)
  end
end)

Events.add("lobby", "full", function(news)
  if Wish.take(news) then
    say(Rooms.refusals.rooms)
    Wish.go_home()
  end
end)
