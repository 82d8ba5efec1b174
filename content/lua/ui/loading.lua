-- The loading screen. It shows while steps are waiting, and hides by itself.
--
--   Loading.Scene("Islands", function() ... end)      -- changes the scene behind the curtain
--   Loading.AddStep("Sweeping the stage", function() ... end)
Loading = {}

local LINE = "{1}… {0}%"
-- The minimum time in seconds: a shorter curtain would only flicker.
local SHORTEST = 0.7

local tips = {
  "The last one standing is king.",
  "A shield helps against bullets. Not against falling.",
  "An empty weapon can still be thrown.",
  "Jump off walls to get back up.",
  "Holding on to somebody is a plan, too.",
  "Crouch, and most punches pass over your head.",
}

-- The index of the tip on the curtain, and the seconds that are still needed to read it. It is shown again on later curtains until there was enough time.
local told
local unread = 0

local panel

local function host()
  if not panel or not panel.gameObject then
    panel = Panels.Open("UIPanelLoading", Layer.Top)
  end
  return panel.cs
end

-- Whether another scene is being loaded.
local is_leaving = false

function Loading.is_changing_scene()
  return is_leaving
end

-- With repeats, the function is called in each frame until it returns false.
function Loading.AddStep(brief, step, repeats)
  local screen = host()
  brief = Utils.GetLangWords(brief)
  if repeats then
    screen:AddLoadingTaskAsync(step, brief, LINE)
  else
    screen:AddLoadingTask(step, brief, LINE)
  end
end

-- Adds the first step. Returns a function that tells whether the curtain is still too short.
local function raise()
  local start
  host()
  if unread <= 0 then
    told = (told or math.random(#tips)) % #tips + 1
    unread = CS.ReadingTime.Of(Utils.GetLangWords(tips[told]))
  end
  local before = unread
  panel:SetTranslatedText("Curtain/Tip", tips[told])
  Loading.AddStep("Raising the curtain", function() start = EngineApi.Time.unscaledTime end)
  return function()
    local stands = EngineApi.Time.unscaledTime - start
    unread = before - stands
    return stands < SHORTEST
  end
end

-- Covers the present scene as long as the function says that something is missing there and no other scene is being loaded.
function Loading.ShowWhile(is_missing)
  local is_short = raise()
  Loading.AddStep("Building the stage", function() return not is_leaving and is_missing() end, true)
  Loading.AddStep("Inviting the guests", is_short, true)
end

function Loading.Scene(name, done)
  MatchRequest.cancel()
  local operation
  is_leaving = true
  local is_short = raise()
  Loading.AddStep("Building the stage", function() operation = CS.LuaCodeBridge.LoadLevelAsync(name) end)
  Loading.AddStep("Inviting the guests", function()
    is_leaving = not operation.isDone or is_short()
    return is_leaving
  end, true)
  if done then
    Loading.AddStep("Here we go", done)
  end
end
