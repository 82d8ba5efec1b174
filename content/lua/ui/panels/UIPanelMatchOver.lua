require "ui.results"

local Over = ResultPanel "UIPanelMatchOver"

-- The details of a score.
local function reasons(standing, mode)
  if mode.IsRace then
    return { { colour = "#944600", text = CS.LuaCodeBridge.GetRaceTime(standing.uuid) } }
  elseif mode.Hearts > 0 then
    return { { colour = "#5B3CDF", text = standing.kills .. " ✊" } }
  end
  -- These add up to the score.
  local list = {}
  local function add(points, sign, colour)
    if points ~= 0 then
      list[#list + 1] = { colour = colour, text = ("%+d %s"):format(points, sign) }
    end
  end
  add(standing.crownPoints, "♛", "#944600")
  add(standing.killPoints, "✊", "#5B3CDF")
  add(standing.otherPoints, "★", "#C0185A")
  return list
end

-- Crowns the best of the winners; this player may be another one. Equal scores share the victory, and after a boss there may be no winner.
function Over:CrownWinners(standings, mode)
  local verdict = CS.LuaCodeBridge.GetVerdict()
  self:ShowReason(verdict.reason)
  local king, is_own
  for i = 0, #standings - 1 do
    local one = standings[i]
    king = king or one.hasWon and one
    is_own = is_own or one.isSelf and (one.hasWon or verdict.isTie and one.place == 1)
  end
  if not king then
    return self:ShowNoWinner(verdict.words, is_own)
  end
  self:ShowWinner(king.name, is_own, king.uuid)
  if mode.HasTeams then
    self:SetText("Stage/Sheet/Title/Text", verdict.words)
  end
end

function Over:Start()
  local standings, mode = CS.LuaCodeBridge.GetMatchStandings(), CS.LuaCodeBridge.GetMode()
  self:CrownWinners(standings, mode)
  for i = 0, #standings - 1 do
    local one = standings[i]
    self:AddRow {
      place = one.place, name = one.name, colour = one.color, is_self = one.isSelf, detail = reasons(one, mode),
      score = mode.Hearts > 0 and one.score .. " ♥" or one.score,
    }
    if one.isSelf and one.experience > 0 then
      self:ShowRewards(one.coins, one.experience, one.season)
    end
  end
  -- The server may answer only now.
  self:Listen("Rooms", "REWARDS", function(_, gains) self:ShowRewards(gains.gen_coin, gains.gen_exp, gains.t1_score_gen) end)
end
