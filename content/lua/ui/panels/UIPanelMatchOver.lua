require "ui.results"

local Over = Result "UIPanelMatchOver"

-- Their sum is the score.
local function reasons(standing)
  local list = {}
  local function add(points, sign, colour)
    if points ~= 0 then
      list[#list + 1] = { colour = colour, text = ("%+d %s"):format(points, sign) }
    end
  end
  add(standing.crownPoints, "♛", "#E8942A")
  add(standing.killPoints, "✊", "#7B5CFF")
  add(standing.otherPoints, "★", "#E0407B")
  return list
end

function Over:Open(has_machine_won)
  self.has_machine_won = has_machine_won
end

function Over:Start()
  local standings = CS.LuaCodeBridge.GetMatchStandings()
  if self.has_machine_won then
    self:CrownNobody("The boss wins")
  else
    self:Crown(standings[0].name, standings[0].isSelf, standings[0].uuid)
  end
  local mode = CS.LuaCodeBridge.GetMode()
  local best, is_own
  for i = 0, #standings - 1 do
    local one = standings[i]
    best = best or one.isInBestTeam
    is_own = is_own or one.isInBestTeam and one.isSelf
    local row = { name = one.name, colour = one.color, is_self = one.isSelf, detail = reasons(one), score = one.score }
    if mode.Hearts > 0 then
      row.detail, row.score = { { colour = "#7B5CFF", text = one.kills .. " ✊" } }, one.hearts .. " ♥"
    end
    self:AddRow(row)
    if one.isSelf and one.experience > 0 then
      self:ShowGains(one.coins, one.experience, one.season)
    end
  end
  if mode.HasTeams then
    self:Say("Stage/Sheet/Title/Text", is_own and "Your team wins!" or best and "The others win" or "Nobody wins")
  end
end
