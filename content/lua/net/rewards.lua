require "net.rpc"
local cjson = require "cjson.safe"

local Bridge, Own = CS.LuaCodeBridge, CS.PreferencesExt

-- Seconds between two requests, and the maximum of requests. Matches are short, and the server forgets them some minutes later.
local PAUSE, MOST_TRIES = 20, 45

-- Matches whose rewards are still to come, by room: the connection may be lost, or the match goes on without the player. Until it is over, the server
-- refuses. From then on its answer stays the same, so that no reward gets lost; for a match that it calls "gone" there will never be any. The list is
-- saved, since many players restart the game when the connection is lost.
local owed = {}

-- Each server has accounts of its own, and each window of the game another one.
local function key()
  return "owed_" .. CS.ServerAddress.Reached
end

local function owe(room, match)
  if owed[room] ~= match then
    owed[room] = match
    Own.SetString(key(), cjson.encode(owed))
    Own.Save()
  end
end

local function tell(gains)
  if gains then
    ShowToast("Your match is over. You earned {0} coins.", gains.gen_coin)
  end
end

local function collect(room, done)
  if not Online.me then
    done()
    return
  end
  local match = owed[room]
  local function ask_later()
    CS.Timers.ins:SetTimeoutSteady(PAUSE, function()
      if owed[room] == match and match.tries < MOST_TRIES then
        collect(room, tell)
      end
    end)
  end
  -- Players who are back in a match report anew at its end. A request now would make the server close their new connection as the lost one.
  if match.has_fallen and Rooms.current and Rooms.current.rid == room and not Rooms.is_disconnected() then
    ask_later()
    done()
    return
  end
  Rpc.request("room.result", { rid = room, report = match.report, fallen_from = match.has_fallen and room or nil }, function(gains, failure)
    if gains or failure == "gone" then
      owe(room, nil)
    else
      match.tries = match.tries + 1
      ask_later()
    end
    if gains then
      CS.StaticData.battle_season_t1_score = gains.t1_score
      if Online.me then
        Online.me.coins, Online.me.experience, Online.me.score = gains.coins, gains.experience, gains.t1_score
      end
    end
    done(gains)
  end)
end

-- Rewards that were still missing when the connection was lost or the game ended. Invalid entries are dropped, or they would block all rewards for ever.
Events.add("Online", "LOGIN", function()
  local kept = cjson.decode(Own.GetString(key()))
  owed = {}
  for room, match in pairs(type(kept) == "table" and kept or {}) do
    if type(match) == "table" then
      owed[room], match.tries = match, 0
      collect(room, tell)
    end
  end
end)

-- Gets the rewards of a match. They are always reported, even if there are none, since some modes wait for them.
local function reward(text)
  local function take(gains)
    gains = gains or { gen_coin = 0, gen_exp = 0, exp_multi = 1, coin_extra = 0, t1_score = CS.StaticData.battle_season_t1_score, t1_score_gen = 0 }
    Bridge.SetLocalPlayerSyncReward(gains.gen_coin, gains.gen_exp, gains.exp_multi, gains.coin_extra)
    Bridge.SetLocalPlayerSyncSeasonScore(gains.t1_score, gains.t1_score_gen)
    Bridge.SendPlayerGameOverReward(CS.StaticData.luuid, gains.gen_coin, gains.gen_exp, gains.t1_score, gains.t1_score_gen, gains.exp_multi, gains.coin_extra)
  end
  local room = CS.PublicData.ins.room_rid
  if room == "" then
    take()
    return
  end
  local has_fallen = Rooms.is_disconnected()
  owe(room, { report = cjson.decode(text), tries = 0, has_fallen = has_fallen })
  collect(room, function(gains)
    take(gains)
    if has_fallen then
      tell(gains)
    elseif gains then
      Events.fire("Rooms", "REWARDS", gains)
    end
  end)
end

Events.add("battle", "_CheckBattleResultReward", reward)
Events.add("ParkourGameMgr", "ParkourCheckBattleResultReward", reward)
