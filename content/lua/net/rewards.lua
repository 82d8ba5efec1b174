require "net.rpc"
local cjson = require "cjson.safe"

local Bridge, AccountPreferences = CS.LuaCodeBridge, CS.PreferencesExt

-- Seconds between two requests, and the maximum number of requests. Matches are short, and the server forgets them after some minutes.
local RETRY_INTERVAL, MAX_TRIES = 20, 45

-- Matches whose rewards are still missing, by room id: the connection may be lost, or the match goes on without the player. Until it is over, the server
-- rejects requests. After that its response stays the same, so that no reward gets lost; "gone" means that there will never be any. The table is saved,
-- since many players restart the game when the connection is lost. has_fallen: whether the player has lost the connection to the room.
local pending = {}

-- Each server has its own accounts. PreferencesExt also separates the accounts on this computer: with two windows open, each is another player.
local function get_key()
  return "owed_" .. CS.ServerAddress.ContactedName
end

local function set_pending(room_id, entry)
  if pending[room_id] ~= entry then
    pending[room_id] = entry
    AccountPreferences.SetString(get_key(), cjson.encode(pending))
    AccountPreferences.Save()
  end
end

local function show_reward(reward)
  if reward then
    ShowToast("Your match is over. You earned {0} coins.", reward.gen_coin)
  end
end

local function request_reward(room_id, done)
  if not Online.me then
    done()
    return
  end
  local entry = pending[room_id]
  local function retry_later()
    CS.Timers.ins:SetTimeoutSteady(RETRY_INTERVAL, function()
      if pending[room_id] == entry and entry.tries < MAX_TRIES then
        request_reward(room_id, show_reward)
      end
    end)
  end
  -- Players who have rejoined request the reward when the match ends. A request with fallen_from makes the server close the player's connection to the
  -- room: now that would be the new one, not the lost one.
  if entry.has_fallen and Rooms.current and Rooms.current.rid == room_id and not Rooms.is_disconnected() then
    retry_later()
    done()
    return
  end
  Rpc.request("room.result", { rid = room_id, report = entry.report, fallen_from = entry.has_fallen and room_id or nil }, function(reward, failure)
    if reward or failure == "gone" then
      set_pending(room_id, nil)
    else
      entry.tries = entry.tries + 1
      retry_later()
    end
    if reward then
      CS.StaticData.battle_season_t1_score = reward.t1_score
      if Online.me then
        Online.me.coins, Online.me.experience, Online.me.score = reward.coins, reward.experience, reward.t1_score
      end
    end
    done(reward)
  end)
end

-- Requests rewards that were missing when the connection was lost or the game ended. Invalid entries are dropped, or they would block all rewards for ever.
Events.add("Online", "LOGIN", function()
  local saved = cjson.decode(AccountPreferences.GetString(get_key()))
  pending = {}
  for room_id, entry in pairs(type(saved) == "table" and saved or {}) do
    if type(entry) == "table" then
      pending[room_id], entry.tries = entry, 0
      request_reward(room_id, show_reward)
    end
  end
end)

-- Requests the reward for a match that is over, or that goes on without the player. The C# code always gets one, if need be of 0 coins, since some modes
-- wait for it.
local function on_match_report(text)
  local function apply_reward(reward)
    reward = reward or { gen_coin = 0, gen_exp = 0, exp_multi = 1, coin_extra = 0, t1_score = CS.StaticData.battle_season_t1_score, t1_score_gen = 0 }
    Bridge.SetLocalPlayerSyncReward(reward.gen_coin, reward.gen_exp, reward.exp_multi, reward.coin_extra)
    Bridge.SetLocalPlayerSyncSeasonScore(reward.t1_score, reward.t1_score_gen)
    Bridge.SendPlayerGameOverReward(CS.StaticData.luuid, reward.gen_coin, reward.gen_exp, reward.t1_score, reward.t1_score_gen, reward.exp_multi, reward.coin_extra)
  end
  local room_id = CS.PublicData.ins.room_rid
  if room_id == "" then
    apply_reward()
    return
  end
  local was_disconnected = Rooms.is_disconnected()
  set_pending(room_id, { report = cjson.decode(text), tries = 0, has_fallen = was_disconnected })
  request_reward(room_id, function(reward)
    apply_reward(reward)
    if was_disconnected then
      show_reward(reward)
    elseif reward then
      Events.fire("Room", "REWARDS", reward)
    end
  end)
end

Events.add("battle", "_CheckBattleResultReward", on_match_report)
Events.add("ParkourGameMgr", "ParkourCheckBattleResultReward", on_match_report)
