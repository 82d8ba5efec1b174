-- What the mode menu offers, in this order: each way to play as the game describes it. levels: numbers of the scene table.
local Bridge = CS.LuaCodeBridge

Modes = {}

local offered = Bridge.GetModes()
for i = 0, #offered - 1 do
  local mode, levels = offered[i], {}
  local numbers = Bridge.GetLevels(mode)
  for j = 0, #numbers - 1 do
    levels[j + 1] = numbers[j]
  end
  Modes[i + 1] = {
    id = mode.Id, name = mode.Name, about = mode.About, sign = mode.Sign, colour = mode.Colour, picture = mode.Picture,
    most_rivals = mode.MostRivals, is_race = mode.IsRace, levels = levels,
  }
end

-- The levels' own names, by the same numbers.
Levels = {
  { scene = "Islands", name = "Two islands" },
  { scene = "Seesaw", name = "Sweet seesaw" },
  { scene = "Rink", name = "Cold feet" },
  { scene = "Volcano", name = "Hot floor" },
  { scene = "Works", name = "Conveyors" },
  { scene = "Lanterns", name = "Night swings" },
  { scene = "Ship", name = "Man overboard" },
  { scene = "Bounce", name = "Trampolines" },
  { scene = "Bridges", name = "Far islands" },
  [11] = { scene = "Stairs", name = "Up the stairs" },
  [12] = { scene = "Glacier", name = "Glacier" },
  [13] = { scene = "SnakePit", name = "Snake valley" },
  [40] = { scene = "Throne", name = "Night of the hat" },
  [41] = { scene = "Foundry", name = "Great machine" },
  [16] = { scene = "Catapults", name = "Launch hill" },
  [17] = { scene = "Wharf", name = "Rotten wharf" },
  [25] = { scene = "Fair", name = "Candy fair" },
  [27] = { scene = "Moonlight", name = "Moonlight" },
  [20] = { scene = "MeadowRun", name = "Meadow dash" },
  [21] = { scene = "CandyRun", name = "Sugar hop" },
  [22] = { scene = "WorksRun", name = "Assembly line" },
  [23] = { scene = "HarbourRun", name = "Harbour rush" },
}
