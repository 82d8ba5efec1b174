-- What the mode menu offers, in this order. id: the entry mode of a battle. levels: numbers of the scene table; a mode without any isn't shown.
-- picture: the level whose picture the card shows.
local all = { 1, 2, 3, 4, 5, 6, 7, 8, 9, 11, 12, 13, 16, 17 }
local with_bosses = { 40, 41, unpack(all) }

Modes = {
  { id = 1, name = "Last one standing", about = "Everyone for themselves", sign = "♛", colour = "#FFC53D", picture = "Islands", levels = with_bosses },
  { id = 4, name = "Two by two", about = "Friends don't push friends", sign = "👥", colour = "#4DA3FF", picture = "Ship", levels = all },
  { id = 5, name = "Wild brawl", about = "Fall, come back, fall again", sign = "✊", colour = "#FF5D73", picture = "Fair", levels = { 25 } },
  { id = 6, name = "Duel", about = "One rival, three hearts", sign = "♥", colour = "#7B5CFF", picture = "Moonlight", levels = { 27 } },
  { id = 2, name = "Race", about = "First at the flag wins", sign = "🏁", colour = "#5BD65B", picture = "MeadowRun", levels = { 20, 21, 22, 23 } },
}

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
