-- A race alone against the clock, for up to three stars. Players who fall continue from the last checkpoint.
local Bridge = CS.LuaCodeBridge
local Preferences = EngineApi.Preferences

local PLACE = "GameOfflineMode"

-- The time limits in seconds for three stars, for two, and for the race. A good bot needs about the first.
local TIMES = {
  [20] = { 28, 40, 60 },
  [21] = { 32, 44, 62 },
  [22] = { 30, 42, 60 },
  [23] = { 30, 42, 60 },
}

TimeTrial = {}

local level

-- The level that was played last.
local last

function TimeTrial.IsRunning()
  return EngineApi.SceneManager.activeScene.name == PLACE
end

-- 0 for any race but the last one.
function TimeTrial.Start(wanted)
  local levels = {}
  for number in pairs(TIMES) do
    if number ~= last then
      levels[#levels + 1] = number
    end
  end
  level = TIMES[wanted] and wanted or levels[math.random(#levels)]
  last = level
  Bridge.SetBattleMode(1)
  Bridge.SetOfflineEndTime(TIMES[level][3])
  Bridge.OfflineModeChooseLevel(level)
  Loading.Scene(PLACE)
end

-- The player's fastest run in seconds; 0 if there is none. Earlier versions of the game didn't count the first second of each run.
function TimeTrial.GetBestTime()
  local earlier = Preferences.GetFloat("best_run_" .. (level or 0), 0)
  return Preferences.GetFloat("fastest_trial_" .. (level or 0), earlier > 0 and earlier + 1 or 0)
end

-- Opens the settings, which pause the clock, since nobody else is playing.
function TimeTrial.Pause()
  Events.fire("UI", "Show", "UIPanelSettings2", Layer.Menu, true)
end

-- All times are shown as on the clock: as the time that was left.
function TimeTrial.FormatTimeLeft(seconds)
  return Utils.FormatClock(math.max(0, TIMES[level][3] - seconds))
end

-- Only handles events of races that were started here: other scripts may use the same mode.
local function on(ns, name, handler)
  Events.add(ns, name, function(...)
    if level and TimeTrial.IsRunning() then
      handler(...)
    end
  end)
end

on("ParkourGameMgr", "StoryModeFinished", function(seconds)
  local times, best = TIMES[level], TimeTrial.GetBestTime()
  local stars = seconds <= times[1] and 3 or seconds <= times[2] and 2 or 1
  local is_best = best == 0 or seconds < best
  -- The star whose time was running counts fully.
  for star = 1, 3 do
    Bridge.SetOfflineStarFillamount(star, star <= stars and 1 or 0)
  end
  if is_best then
    Preferences.SetFloat("fastest_trial_" .. level, seconds)
    Preferences.Save()
  end
  Events.fire("TimeTrial", "FINISHED", function()
    Panels.Open("UIPanelRunOver", Layer.Screen, ("★"):rep(stars) .. "  " .. Utils.GetLangWords("{0} left", TimeTrial.FormatTimeLeft(seconds)),
      is_best and Utils.GetLangWords("New record!") or Utils.GetLangWords("Your best run had {0} left.", TimeTrial.FormatTimeLeft(best)))
  end)
end)

on("ParkourGameMgr", "StoryModeUnfinished", function()
  local function leave() Events.fire("Game", "LEAVE_MATCH") end
  Panels.MarkNextUnprompted()
  Dialogs.open {
    title = "Time's up!", detail = "The flag waits for your next try.", yes = "▶ Play again", no = "Leave",
    on_yes = function() Events.fire("Game", "PLAY_AGAIN") end, on_no = leave, on_dismiss = leave,
  }
end)

on("ParkourGameMgr", "StoryModePlayerDeath", function()
  Bridge.ParkourRevivePlayerStoryMode()
end)

-- Seconds for which the last word of the countdown stays where the next goal will be shown.
local LAST_WORD = 0.7

-- The stars empty one after the other.
on("ui", "TimeToDriveUI", function(seconds)
  local from, goal = 0, nil
  for i, till in ipairs(TIMES[level]) do
    Bridge.SetOfflineStarFillamount(4 - i, 1 - (seconds - from) / (till - from))
    goal = goal or seconds <= till and i
    from = till
  end
  if goal and seconds > LAST_WORD then
    Events.fire("TimeTrial", "TARGET_TIME", 4 - goal, TimeTrial.FormatTimeLeft(TIMES[level][goal]))
  end
end)

-- Races against others don't have this clock.
Events.add("Scene", "LOADED", function()
  if level and not TimeTrial.IsRunning() then
    level = nil
    Bridge.SetBattleMode(0)
  end
end)
