require "net.rpc"
local cjson = require "cjson.safe"

local Bridge = CS.LuaCodeBridge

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
