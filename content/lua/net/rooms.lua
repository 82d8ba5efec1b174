-- Matches with others: found by the server, or in rooms that players make.
require "net.online"
require "tables.modes"
local cjson = require "cjson.safe"

local Bridge = CS.LuaCodeBridge

Rooms = {}

-- The modes of a battle by their numbers, and how one enters them.
local CREATED, TEAMS, WILD = 3, 4, 5
local selectors = {
  "GameSelectorTeam1", "GameSelectorParkour", "GameSelectorJoinRoom", "GameSelectorTeam2V2Go", "GameSelectorWildMelee", "GameSelectorMeleePK",
}

local refusals = {
  full = "That room is full.",
  gone = "There is no such room.",
  banned = "You can't come back into that room.",
}

-- Rooms.current is the room that one is in or was in last; its number opens it again for the next match. Nil for a match alone.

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
  Bridge[selectors[entry.mode]](unpack(arguments))
end

local function enter_or_tell(entry, failure)
  if entry then
    Rooms.enter(entry)
  else
    Events.fire("ui", "pop_msg", refusals[failure] or "That didn't work. Try again.")
    -- After a match there is nothing to stay for.
    if EngineApi.SceneManager.activeScene.name == "GameLobby" then
      Events.fire("Game", "LEAVE_MATCH")
    end
  end
end

-- A second click before the answer asks for nothing more.
local is_asking

local function ask_for_place(method, body, done)
  if is_asking then
    return
  end
  is_asking = true
  Rpc.ask(method, body, function(...)
    is_asking = false
    done(...)
  end)
end

function Rooms.create()
  ask_for_place("room.create", { name = Utils.GetLangWords("{0}'s room", Online.name()) }, enter_or_tell)
end

function Rooms.join(vid)
  ask_for_place("room.join", { vid = vid }, enter_or_tell)
end

local function call(person, where, done)
  where.uuid = person.uuid
  Rpc.ask("room.invite", where, function(_, failure)
    local news = failure == "soon" and "{0} has just been called. Give them a moment." or failure and "{0} can't come." or "{0} has been called."
    Events.fire("ui", "pop_msg", Utils.GetLangWords(news, person.name))
    if done and not failure then
      done()
    end
  end)
end

function Rooms.call(person, vid)
  call(person, { vid = vid })
end

-- Whose room the player has asked to be let into.
local hopes = {}

function Rooms.knock(person)
  Rpc.ask("room.knock", { uuid = person.uuid }, function(_, failure)
    hopes[person.uuid] = not failure
    local news = failure == "soon" and "{0} has just been called. Give them a moment." or failure and "That didn't work. Try again." or "{0} has been asked to let you in."
    Events.fire("ui", "pop_msg", Utils.GetLangWords(news, person.name))
  end)
end

local matching

-- The last one to come is in a match before their question is answered.
local is_looking

-- Friends who look with the same code get into one match, and into one team where there are some.
local function look_for_match(mode, with, failed)
  is_looking = true
  Rpc.ask("room.match", { mode = mode, with = with, alone = true }, function(_, failure)
    if failure and failed then
      failed()
    elseif is_looking and not failure and not (matching and matching.gameObject) then
      matching = Panels.Open("UIPanelMatching", Layer.Dialog)
    end
  end)
end

function Rooms.is_matching()
  return matching ~= nil and matching.gameObject ~= nil
end

-- Calls somebody to one's side, and waits for them.
function Rooms.play_with(person, mode)
  local with = tostring(Online.me.uuid)
  call(person, { mode = mode, with = with }, function() look_for_match(mode, with) end)
end

-- Makes a room and calls somebody into it.
function Rooms.invite(person)
  ask_for_place("room.create", { name = Utils.GetLangWords("{0}'s room", Online.name()) }, function(entry, failure)
    if entry then
      Rooms.call(person, entry.vid)
    end
    enter_or_tell(entry, failure)
  end)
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

-- The player is home from a match: nobody needs to wait for them any more.
function Rooms.came_home()
  if Rooms.current and Online.me then
    Rpc.ask("room.cancel", {})
  end
  Rooms.current = nil
end

-- Whoever has fallen out of a match is asked back into it: when they come home, and at each login there while the server keeps their seat.
-- Whoever leaves on purpose isn't; they find the match among the friends' rooms.
local has_fallen_out = true

-- The match that the player has heard of already.
local told

local function offer_return()
  if not Online.me or not Questions.is_home() then
    return
  end
  has_fallen_out = false
  Rpc.ask("room.list", {}, function(answer)
    if not answer or not Questions.is_home() then
      return
    end
    local room = answer.rooms[1]
    if room and room.missed then
      Events.fire("UI", "ShowDialogYesNoDefaultSort", "Your match is still on", "Your place in it is free.", "Go back", "Not now",
        function() Rooms.join(room.vid) end)
    elseif answer.lost and answer.lost ~= told then
      told = answer.lost
      Events.fire("ui", "pop_msg", "Your match goes on without you: races, brawls, duels and fights with a boss let nobody back in.")
    end
  end)
end

function Rooms.offer_return()
  if has_fallen_out then
    offer_return()
  end
end

Events.add("Online", "LOGIN", offer_return)
Events.add("Net", "ON_BATTLE_SERVER_DISCONNECTED", function() has_fallen_out = true end)

-- Plays with whoever wants the same, or alone when nobody does.
function Rooms.match(mode)
  local function alone()
    Rooms.current = nil
    Events.fire("Game", "START_ALONE", mode)
  end
  if not Online.me then
    alone()
    return
  end
  Rpc.ask("player.list", {}, function(answer)
    if answer and #answer.players > 0 then
      look_for_match(mode, nil, alone)
    else
      alone()
    end
  end)
end

-- What a match has brought. The others learn it from here, and some modes wait for it: so there is always an answer.
local function reward(text)
  local function take(gains)
    Bridge.SetLocalPlayerSyncReward(gains.gen_coin, gains.gen_exp, gains.exp_multi, gains.coin_extra)
    Bridge.SetLocalPlayerSyncSeasonScore(gains.t1_score, gains.t1_score_gen)
    Bridge.SendPlayerGameOverReward(CS.StaticData.luuid, gains.gen_coin, gains.gen_exp, gains.t1_score, gains.t1_score_gen, gains.exp_multi, gains.coin_extra)
  end
  local function take_nothing()
    take { gen_coin = 0, gen_exp = 0, exp_multi = 1, coin_extra = 0, t1_score = CS.StaticData.battle_season_t1_score, t1_score_gen = 0 }
  end
  local room = CS.PublicData.ins.room_rid
  if room == "" or not Online.me then
    take_nothing()
    return
  end
  Rpc.ask("room.result", { rid = room, report = cjson.decode(text) }, function(gains)
    if gains then
      CS.StaticData.battle_season_t1_score = gains.t1_score
      Online.me.coins, Online.me.experience, Online.me.score = gains.coins, gains.experience, gains.t1_score
      take(gains)
    else
      take_nothing()
    end
  end)
end

Events.add("battle", "_CheckBattleResultReward", reward)
Events.add("ParkourGameMgr", "ParkourCheckBattleResultReward", reward)

Events.add("Room", "INVITE", function(vid)
  Panels.Open("UIPanelFriends", Layer.Screen, vid)
end)

Events.add("Rooms", "FOUND", function() is_looking = false end)

Events.add("lobby", "enter", function(entry)
  Events.fire("Rooms", "FOUND")
  Rooms.enter(entry)
end)

-- Nobody else wants to play that now. A match of one's own can be paused.
Events.add("lobby", "alone", function(wish)
  Events.fire("Rooms", "FOUND")
  Rooms.current = nil
  Events.fire("Game", "START_ALONE", wish.mode)
end)

Events.add("lobby", "full", function()
  Events.fire("Rooms", "FOUND")
  Events.fire("ui", "pop_msg", "All rooms are taken. Try again in a moment.")
end)

-- What friends ask just now, by who asks. Each has one question on the screen, the newest.
local questions = {}
local MOST_QUESTIONS = 3

-- False when there are enough from others.
local function make_room_for(caller)
  local open = 0
  for from, question in pairs(questions) do
    if not question.gameObject then
      questions[from] = nil
    elseif from == caller then
      question:Close()
      questions[from] = nil
    else
      open = open + 1
    end
  end
  return open < MOST_QUESTIONS
end

Events.add("lobby", "invite", function(call)
  if call.vid and hopes[call.from] and Questions.is_home() then
    hopes[call.from] = nil
    Rooms.join(call.vid)
    return
  end
  -- Nobody is called out of a fight.
  if not Questions.is_home() or not make_room_for(call.from) then
    return
  end
  local game = "Shall we play?"
  for _, mode in ipairs(Modes) do
    game = mode.id == call.mode and mode.name or game
  end
  questions[call.from] = Panels.Open("UIPanelDialog", Layer.Dialog, {
    title = Utils.GetLangWords("{0} calls you!", call.name), detail = game, yes = "Let's go", no = "Not now", has_cross = true,
    on_yes = function()
      if call.vid then
        Rooms.join(call.vid)
      else
        look_for_match(call.mode, call.with)
      end
    end,
  })
end)
