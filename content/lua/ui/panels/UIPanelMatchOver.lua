require "ui.results"

local Over = Result "UIPanelMatchOver"

function Over:Start()
  local standings = CS.LuaCodeBridge.GetMatchStandings()
  self:Crown(standings[0].name, standings[0].isSelf, standings[0].color)
  for i = 0, #standings - 1 do
    local one = standings[i]
    self:AddRow { name = one.name, colour = one.color, is_self = one.isSelf, first = one.crowns .. " ♛", second = one.kills .. " ✊", score = one.score }
    if one.isSelf and one.experience > 0 then
      self:ShowGains(one.coins, one.experience, one.season)
    end
  end
end
