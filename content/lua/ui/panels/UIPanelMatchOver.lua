require "ui.results"

local Over = Result "UIPanelMatchOver"

function Over:Start()
  local standings = CS.LuaCodeBridge.GetMatchStandings()
  self:Crown(standings[0].name, standings[0].isSelf, standings[0].color)
  local best, is_own
  for i = 0, #standings - 1 do
    local one = standings[i]
    best = best or one.isInBestTeam
    is_own = is_own or one.isInBestTeam and one.isSelf
    self:AddRow { name = one.name, colour = one.color, is_self = one.isSelf, first = one.crowns .. " ♛", second = one.kills .. " ✊", score = one.score }
    if one.isSelf and one.experience > 0 then
      self:ShowGains(one.coins, one.experience, one.season)
    end
  end
  if CS.LuaCodeBridge.GetBattleMode() == "Team2V2" then
    self:Say("Stage/Sheet/Title/Text", is_own and "Your team wins!" or best and "The others win" or "Nobody wins")
  end
end
