-- Matches with others: found by the server, or in rooms that players make.
require "net.online"
local cjson = require "cjson.safe"

local Bridge = CS.LuaCodeBridge

Rooms = {}

-- The modes of a battle by their numbers, and how one enters them.
local CREATED = 3
local selectors = {
  [1] = "GameSelectorTeam1", [2] = "GameSelectorParkour", [CREATED] = "GameSelectorJoinRoom", [4] = "GameSelectorTeam2V2Go",
  [5] = "GameSelectorWildMelee", [6] = "GameSelectorMeleePK",
}

local refusals = {
  full = "That room is full.",
  gone = "There is no such room.",
  banned = "You can't come back into that room.",
}

-- The room that one is in or was in last: its number opens it again for the next match.
Rooms.current = nil

-- Goes into a room that the server has given a seat in.
function Rooms.enter(entry)
  Rooms.current = entry
  local data = CS.StaticData
  data.ClearAIData()
  for _, bot in ipairs(entry.bots) do
    data.hasAiPlayer = true
    data.SetAIData(unpack(bot))
  end
  local enter = Bridge[selectors[entry.mode]]
  if entry.mode == 4 then
    enter(entry.id_in_room, entry.ip, entry.port, entry.rid, entry.vid, entry.token)
  elseif entry.mode >= 5 then
    enter(entry.ip, entry.port, entry.rid, entry.vid, entry.token, entry.hole)
  else
    enter(entry.ip, entry.port, entry.rid, entry.vid, entry.token)
  end
end

local function enter_or_tell(entry, failure)
  if entry then
    Rooms.enter(entry)
  else
    Events.fire("ui", "pop_msg", refusals[failure] or "That didn't work. Try again.")
  end
end

function Rooms.create()
  Rpc.ask("room.create", { name = Utils.GetLangWords("{0}'s room", Online.name()) }, enter_or_tell)
end

function Rooms.join(vid)
  Rpc.ask("room.join", { vid = vid }, enter_or_tell)
end

-- Makes a room and calls somebody into it.
function Rooms.invite(person)
  Rpc.ask("room.create", { name = Utils.GetLangWords("{0}'s room", Online.name()) }, function(entry, failure)
    if entry then
      Rpc.ask("room.invite", { uuid = person.uuid, vid = entry.vid })
    end
    enter_or_tell(entry, failure)
  end)
end

-- Plays with whoever wants the same; calls back when nobody else is there.
function Rooms.match(mode, alone)
  if not Online.me then
    alone()
    return
  end
  Rpc.ask("player.list", {}, function(answer)
    if answer and #answer.players > 0 then
      Rpc.ask("room.match", { mode = mode }, function(_, failure)
        if failure then
          alone()
        else
          Panels.Open("UIPanelMatching", Layer.Dialog)
        end
      end)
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
      take(gains)
    else
      take_nothing()
    end
  end)
end

Events.add("battle", "_CheckBattleResultReward", reward)
Events.add("ParkourGameMgr", "ParkourCheckBattleResultReward", reward)

Events.add("lobby", "enter", function(entry)
  Events.fire("Rooms", "FOUND")
  Rooms.enter(entry)
end)

Events.add("lobby", "full", function()
  Events.fire("Rooms", "FOUND")
  Events.fire("ui", "pop_msg", "All rooms are taken. Try again in a moment.")
end)

Events.add("lobby", "invite", function(call)
  -- Nobody is called out of a fight.
  if EngineApi.SceneManager.activeScene.name ~= "GameLogin" then
    return
  end
  Events.fire("UI", "ShowDialogYesNoDefaultSort", Utils.GetLangWords("{0} calls you!", call.name), "Shall we play?", "Let's go", "Not now", function()
    if call.vid then
      Rooms.join(call.vid)
    else
      Rpc.ask("room.match", { mode = call.mode, with = call.with })
    end
  end)
end)
