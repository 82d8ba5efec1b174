local Over = Panel("UIPanelMatchOver", "ResultPanel")

local function get_score_breakdown(standing, mode)
  if mode.IsRace then
    return { { color = "#944600", text = CS.LuaCodeBridge.GetRaceTime(standing.uuid) } }
  elseif mode.Hearts > 0 then
    return { { color = "#5B3CDF", text = standing.kills .. " ✊" } }
  end
  -- These add up to the score.
  local details = {}
  local function add(points, icon, color)
    if points ~= 0 then
      details[#details + 1] = { color = color, text = ("%+d %s"):format(points, icon) }
    end
  end
  add(standing.crownPoints, "♛", "#944600")
  add(standing.killPoints, "✊", "#5B3CDF")
  add(standing.otherPoints, "★", "#C0185A")
  return details
end

-- If a team has won, its better player is shown; the local player may be the other. There is no winner in a tie, or if the boss or nobody has won.
function Over:ShowOutcome(standings, mode)
  local outcome = CS.LuaCodeBridge.GetMatchOutcome()
  self:ShowReason(outcome.reason)
  local winner, has_player_won
  for i = 0, #standings - 1 do
    local standing = standings[i]
    winner = winner or standing.hasWon and standing
    has_player_won = has_player_won or standing.isSelf and (standing.hasWon or outcome.isTie and standing.place == 1)
  end
  if not winner then
    return self:ShowNoWinner(outcome.words, has_player_won)
  end
  self:ShowWinner(winner.name, has_player_won, winner.uuid)
  if mode.HasTeams then
    self:SetText("Stage/Window/Title/Text", outcome.words)
  end
end

function Over:Start()
  local standings, mode = CS.LuaCodeBridge.GetMatchStandings(), CS.LuaCodeBridge.GetMode()
  self:ShowOutcome(standings, mode)
  for i = 0, #standings - 1 do
    local standing = standings[i]
    self:AddRow {
      place = standing.place, name = standing.name, color = standing.color, is_self = standing.isSelf, detail = get_score_breakdown(standing, mode),
      score = mode.Hearts > 0 and standing.score .. " ♥" or standing.score,
    }
    if standing.isSelf and standing.experience > 0 then
      self:ShowRewards(standing.coins, standing.experience, standing.season)
    end
  end
  -- The server may send the rewards only after the panel has opened.
  self:Listen("Room", "REWARDS", function(_, rewards) self:ShowRewards(rewards.gen_coin, rewards.gen_exp, rewards.t1_score_gen) end)
end
