-- The film of a battle ends with it, and then one can watch it.
local films = RoSDK.RecordScreenButtJoint.Instance
local DISK_FULL = 1

-- The key is there on every machine; where there can't be films, it says why.
CS.DevConfig.IsEnableRecordShare = true

local function say(message)
  Events.fire("ui", "pop_msg", message)
end

local function stop()
  films:ScreenRecordStop()
end

Events.add("Game", "MATCH_OVER", stop)
-- Races say it with their results only.
Events.add("uib", "SyncParkourRoundOverRewardBox", stop)
Events.add("Game", "LEAVE_MATCH", stop)
-- Some ways out ask no script, like that from a match whose line has broken.
Events.add("UI", "PlaceLeft", stop)

Events.add("sdk", "UnSupportRecort", function()
  say(films.IsSDKSupportRecordScreen and "Recording needs a faster computer" or "Recording needs the program ffmpeg. Install it, then press again")
end)

Events.add("sdk", "OnRecordScreenResult", function(code, action, path)
  if code == DISK_FULL then
    say "The disk is full: the recording has stopped"
  end
  if action == 0 then
    local function tell_place()
      say(Utils.GetLangWords("Your video is here: {0}", path))
    end
    Questions.at_home {
      title = "Your video is ready", detail = path, yes = "Watch", no = "Later",
      on_yes = function() CS.FilmScreen.Show(path) end, on_no = tell_place, on_leave = tell_place,
    }
  elseif action == -1 and code ~= DISK_FULL then
    say "The recording failed"
  end
end)
