-- The loading screen. It shows while steps are waiting, and hides by itself.
--
--   Loading.load_scene("Islands", function() ... end)      -- changes the scene behind the loading screen
--   Loading.add_step("Sweeping the stage", function() ... end)
Loading = {}

local PROGRESS_FORMAT = "{1}… {0}%"
-- In seconds: a shorter loading screen would only flicker.
local MIN_DURATION = 0.7

local tips = {
  "The last one standing is king.",
  "A shield helps against bullets. Not against falling.",
  "An empty weapon can still be thrown.",
  "Jump off walls to get back up.",
  "Holding on to somebody is a plan, too.",
  "Crouch, and most punches pass over your head.",
}

-- The current tip, and the seconds that are still needed to read it. It is shown again on the next loading screens until there was enough time.
local tip_index
local reading_time = 0

local panel

local function get_screen()
  if not panel or not panel.gameObject then
    panel = Panels.open("UIPanelLoading", Layer.Top)
  end
  return panel.cs
end

-- Whether another scene is being loaded, or the loading screen after it is still visible.
local is_changing_scene = false

function Loading.is_changing_scene()
  return is_changing_scene
end

-- With repeats, the function is called in each frame until it returns false.
function Loading.add_step(text, step, repeats)
  local screen = get_screen()
  text = Translate(text)
  if repeats then
    screen:AddLoadingTaskAsync(step, text, PROGRESS_FORMAT)
  else
    screen:AddLoadingTask(step, text, PROGRESS_FORMAT)
  end
end

-- Shows the loading screen with a tip. The returned function tells whether it is too early to hide it again.
local function show()
  local start
  get_screen()
  if reading_time <= 0 then
    tip_index = (tip_index or math.random(#tips)) % #tips + 1
    reading_time = CS.ReadingTime.Of(Translate(tips[tip_index]))
  end
  local initial_reading_time = reading_time
  panel:SetTranslatedText("Curtain/Tip", tips[tip_index])
  Loading.add_step("Raising the curtain", function() start = EngineApi.Time.unscaledTime end)
  return function()
    local duration = EngineApi.Time.unscaledTime - start
    reading_time = initial_reading_time - duration
    return duration < MIN_DURATION
  end
end

-- Covers the current scene as long as is_missing() returns true and no other scene is being loaded.
function Loading.show_while(is_missing)
  local must_stay = show()
  Loading.add_step("Building the stage", function() return not is_changing_scene and is_missing() end, true)
  Loading.add_step("Inviting the guests", must_stay, true)
end

function Loading.load_scene(name, done)
  MatchRequest.cancel()
  local operation
  is_changing_scene = true
  local must_stay = show()
  Loading.add_step("Building the stage", function() operation = CS.LuaCodeBridge.LoadLevelAsync(name) end)
  Loading.add_step("Inviting the guests", function()
    is_changing_scene = not operation.isDone or must_stay()
    return is_changing_scene
  end, true)
  if done then
    Loading.add_step("Here we go", done)
  end
end
