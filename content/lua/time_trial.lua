-- A race alone against the clock, for up to three stars. Players who fall continue from the last checkpoint.
local Bridge = CS.LuaCodeBridge
local Preferences = EngineApi.Preferences

local SCENE = "GameOfflineMode"

-- The time limits in seconds for three stars, for two, and for the race, by level. A good bot needs about as long as the first.
local TIME_LIMITS = {
  [20] = { 28, 40, 60 },
  [21] = { 32, 44, 62 },
  [22] = { 30, 42, 60 },
  [23] = { 30, 42, 60 },
}

TimeTrial = {}

local level

-- The level of the previous race.
local previous_level

function TimeTrial.is_running()
  return EngineApi.SceneManager.activeScene.name == SCENE
end

-- Starts a race. Level 0 stands for a random one, but not the previous one again.
function TimeTrial.start(requested)
  local levels = {}
  for number in pairs(TIME_LIMITS) do
    if number ~= previous_level then
      levels[#levels + 1] = number
    end
  end
  level = TIME_LIMITS[requested] and requested or levels[math.random(#levels)]
  previous_level = level
  Bridge.SetBattleMode(1)
  Bridge.SetOfflineEndTime(TIME_LIMITS[level][3])
  Bridge.OfflineModeChooseLevel(level)
  Loading.load_scene(SCENE)
end

-- The player's fastest run in seconds; 0 if there is none. Earlier versions of the game didn't count the first second of each run.
function TimeTrial.get_best_time()
  local earlier = Preferences.GetFloat("best_run_" .. (level or 0), 0)
  return Preferences.GetFloat("fastest_trial_" .. (level or 0), earlier > 0 and earlier + 1 or 0)
end

-- Opens the settings, which pause the clock, since nobody else is playing.
function TimeTrial.pause()
  Panels.open("UIPanelSettings2", Layer.Menu, true)
end

-- Formats the duration of a run like the clock, which shows the time left.
function TimeTrial.format_time_left(seconds)
  return Utils.format_clock(math.max(0, TIME_LIMITS[level][3] - seconds))
end

-- Only handles events of races that were started here: other scripts may use the same mode.
local function on(ns, name, handler)
  Events.add(ns, name, function(...)
    if level and TimeTrial.is_running() then
      handler(...)
    end
  end)
end

on("ParkourGameMgr", "StoryModeFinished", function(seconds)
  local limits, best = TIME_LIMITS[level], TimeTrial.get_best_time()
  local stars = seconds <= limits[1] and 3 or seconds <= limits[2] and 2 or 1
  local is_best = best == 0 or seconds < best
  -- The star for the current time limit was still emptying. It is earned, so it is shown full.
  for star = 1, 3 do
    Bridge.SetOfflineStarFillamount(star, star <= stars and 1 or 0)
  end
  if is_best then
    Preferences.SetFloat("fastest_trial_" .. level, seconds)
    Preferences.Save()
  end
  Events.fire("TimeTrial", "CELEBRATE", function()
    Panels.open("UIPanelRaceResult", Layer.Screen, ("★"):rep(stars) .. "  " .. Translate("{0} left", TimeTrial.format_time_left(seconds)),
      is_best and Translate("New record!") or Translate("Your best run had {0} left.", TimeTrial.format_time_left(best)))
  end)
end)

on("ParkourGameMgr", "StoryModeUnfinished", function()
  local function leave() Events.fire("Game", "LEAVE_MATCH") end
  Panels.mark_next_unprompted()
  Dialogs.open {
    title = "Time's up!", detail = "The flag waits for your next try.", yes = "▶ Play again", no = "Leave",
    on_yes = function() Events.fire("Game", "PLAY_AGAIN") end, on_no = leave, on_dismiss = leave,
  }
end)

on("ParkourGameMgr", "StoryModePlayerDeath", function()
  Bridge.ParkourRevivePlayerStoryMode()
end)

-- Seconds for which the countdown's GO! stays where the next time limit will be shown.
local GO_DURATION = 0.7

-- Each star empties while its time limit runs out.
on("ui", "TimeToDriveUI", function(seconds)
  local previous_limit, target = 0, nil
  for i, limit in ipairs(TIME_LIMITS[level]) do
    Bridge.SetOfflineStarFillamount(4 - i, 1 - (seconds - previous_limit) / (limit - previous_limit))
    target = target or seconds <= limit and i
    previous_limit = limit
  end
  if target and seconds > GO_DURATION then
    Events.fire("TimeTrial", "TARGET_TIME", 4 - target, TimeTrial.format_time_left(TIME_LIMITS[level][target]))
  end
end)

-- Resets the mode, since races against others don't have this clock.
Events.add("Scene", "LOADED", function()
  if level and not TimeTrial.is_running() then
    level = nil
    Bridge.SetBattleMode(0)
  end
end)
