-- The loading screen. It shows while steps are waiting, and hides by itself.
--
--   Loading.Scene("Islands", function() ... end)      -- changes the scene behind the curtain
--   Loading.Step("Sweeping the stage", function() ... end)
Loading = {}

local LINE = "{1}… {0}%"
-- Seconds that the curtain stays at least: shorter it would only flicker.
local SHORTEST = 0.7

local tips = {
  "The last one standing is king.",
  "A shield helps against bullets. Not against falling.",
  "An empty weapon can still be thrown.",
  "Jump off walls to get back up.",
  "Holding on to somebody is a plan, too.",
  "Crouch, and most punches pass over your head.",
}

-- The number of the one on the curtain, and the seconds that it still needs to be read. Most curtains are shorter, so it comes again. Then the next has its turn.
local told
local unread = 0

local panel

local function host()
  if not panel or not panel.gameObject then
    panel = Panels.Open("UIPanelLoading", Layer.Top)
  end
  return panel.cs
end

-- Whether the player is on the way to another place.
local is_leaving = false

function Loading.is_leaving()
  return is_leaving
end

-- With repeats, the function is called in each frame until it answers false.
function Loading.Step(brief, step, repeats)
  local screen = host()
  brief = Utils.GetLangWords(brief)
  if repeats then
    screen:AddLoadingTaskAsync(step, brief, LINE)
  else
    screen:AddLoadingTask(step, brief, LINE)
  end
end

-- The first step. Gives a function that says whether the curtain would only flicker yet.
local function raise()
  local start
  host()
  if unread <= 0 then
    told = (told or math.random(#tips)) % #tips + 1
    unread = CS.ReadingTime.Of(Utils.GetLangWords(tips[told]))
  end
  local before = unread
  panel:Say("Curtain/Tip", tips[told])
  Loading.Step("Raising the curtain", function() start = EngineApi.Time.unscaledTime end)
  return function()
    local stands = EngineApi.Time.unscaledTime - start
    unread = before - stands
    return stands < SHORTEST
  end
end

-- Covers a place where one is already, as long as the function says that something is missing there and nobody leaves it.
function Loading.Cover(is_missing)
  local is_short = raise()
  Loading.Step("Building the stage", function() return not is_leaving and is_missing() end, true)
  Loading.Step("Inviting the guests", is_short, true)
end

function Loading.Scene(name, done)
  Wish.drop()
  local operation
  is_leaving = true
  local is_short = raise()
  Loading.Step("Building the stage", function() operation = CS.LuaCodeBridge.LoadLevelAsync(name) end)
  Loading.Step("Inviting the guests", function()
    is_leaving = not operation.isDone or is_short()
    return is_leaving
  end, true)
  if done then
    Loading.Step("Here we go", done)
  end
end
