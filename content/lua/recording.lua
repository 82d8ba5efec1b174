-- Records a match. The recording stops when the match ends, and the player can then watch it.
local films = RoSDK.RecordScreenButtJoint.Instance
local DISK_FULL = 1

-- The button exists on every machine; where recording isn't possible, it says why.
CS.DevConfig.IsEnableRecordShare = true

local function stop()
  films:ScreenRecordStop()
end

Events.add("Game", "MATCH_OVER", stop)
-- Races don't fire MATCH_OVER. This event comes with their results.
Events.add("uib", "SyncParkourRoundOverRewardBox", stop)
Events.add("Game", "LEAVE_MATCH", stop)
-- Some ways out of a match don't go through the scripts, like a lost connection.
Events.add("UI", "ContextChanged", stop)

Events.add("sdk", "UnSupportRecort", function()
  ShowToast(films.IsSDKSupportRecordScreen and "Recording needs a faster computer"
    or "Recording needs the program ffmpeg. Install it, then press again")
end)

Events.add("sdk", "OnRecordScreenResult", function(code, action, path)
  if code == DISK_FULL then
    ShowToast "The disk is full: the recording has stopped"
  end
  if action == 0 then
    local function tell_place()
      ShowToast("Your video is here: {0}", path)
    end
    Dialogs.open_in_hub {
      title = "Your video is ready", detail = path, yes = "Watch", no = "Later",
      on_yes = function() CS.FilmScreen.Show(path) end, on_no = tell_place, on_dismiss = tell_place,
    }
  elseif action == -1 and code ~= DISK_FULL then
    ShowToast "The recording failed"
  end
end)
