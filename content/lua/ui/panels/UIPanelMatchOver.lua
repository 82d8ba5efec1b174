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

-- The best of the winners gets the crown; the player here may be another of them.
function Over:CrownWinners(standings, mode)
  local verdict = CS.LuaCodeBridge.GetVerdict()
  if verdict.isTie then
    return self:CrownNobody(verdict.words)
  end
  local king, is_own
  for i = 0, #standings - 1 do
    local one = standings[i]
    king = king or one.hasWon and one
    is_own = is_own or one.hasWon and one.isSelf
  end
  self:Crown(king.name, is_own, king.uuid)
  if mode.HasTeams then
    self:SetText("Stage/Sheet/Title/Text", verdict.words)
  end
  self:Explain(verdict.reason)
end

function Over:Start()
  local standings, mode = CS.LuaCodeBridge.GetMatchStandings(), CS.LuaCodeBridge.GetMode()
  if self.has_machine_won then
    self:CrownNobody("The boss wins")
  else
    self:CrownWinners(standings, mode)
  end
  for i = 0, #standings - 1 do
    local one = standings[i]
    local row = { place = one.place, name = one.name, colour = one.color, is_self = one.isSelf, detail = reasons(one), score = one.score }
    if mode.Hearts > 0 then
      row.detail, row.score = { { colour = "#7B5CFF", text = one.kills .. " ✊" } }, one.hearts .. " ♥"
    end
    self:AddRow(row)
    if one.isSelf and one.experience > 0 then
      self:ShowGains(one.coins, one.experience, one.season)
    end
  end
end
