-- The game modes in the order of the menu, as the C# code describes them. levels: their numbers, which are the keys of Levels.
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
    id = mode.Id, name = mode.Name, about = mode.About, icon = mode.Icon, color = mode.Color, picture = mode.Picture,
    max_rivals = mode.MaxRivals, is_race = mode.IsRace, levels = levels,
  }
end

-- The levels by number.
Levels = {}

local scenes = Bridge.GetLevelScenes()
for i = 0, #scenes - 1 do
  Levels[scenes[i].index] = { scene = scenes[i].name, name = scenes[i].Title }
end
