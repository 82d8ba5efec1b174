-- Ends the recording of a match with the match, and offers the video to the player. The button in the match starts it.
local recorder = RoSDK.RecordScreenButtJoint.Instance
local DISK_FULL = 1

-- The button is shown on every machine. Where recording isn't supported, pressing it shows why.
CS.DevConfig.IsEnableRecordShare = true

local function stop()
  recorder:ScreenRecordStop()
end

Events.add("Game", "MATCH_OVER", stop)
-- Races don't fire MATCH_OVER. This event comes with their results.
Events.add("uib", "SyncParkourRoundOverRewardBox", stop)
Events.add("Game", "LEAVE_MATCH", stop)
-- Some matches end without these events, for example when the connection is lost.
Events.add("UI", "SceneOrMatchChanged", stop)

Events.add("sdk", "UnSupportRecort", function()
  ShowToast(recorder.IsSDKSupportRecordScreen and "Recording needs a faster computer"
    or "Recording needs the program ffmpeg. Install it, then press again")
end)

Events.add("sdk", "OnRecordScreenResult", function(error_code, result, path)
  if error_code == DISK_FULL then
    ShowToast "The disk is full: the recording has stopped"
  end
  if result == 0 then
    local function show_path()
      ShowToast("Your video is here: {0}", path)
    end
    Dialogs.open_in_hub {
      title = "Your video is ready", detail = path, yes = "Watch", no = "Later",
      on_yes = function() CS.VideoScreen.Show(path) end, on_no = show_path, on_dismiss = show_path,
    }
  elseif result == -1 and error_code ~= DISK_FULL then
    ShowToast "The recording failed"
  end
end)
