-- The film of a battle ends with it, and then one can watch it.
CS.DevConfig.IsEnableRecordShare = RoSDK.RecordScreenButtJoint.Instance.IsSDKSupportRecordScreen

local function stop()
  RoSDK.RecordScreenButtJoint.Instance:ScreenRecordStop()
end

Events.add("Game", "MATCH_OVER", stop)
Events.add("Game", "LEAVE_MATCH", stop)

Events.add("sdk", "UnSupportRecort", function()
  Events.fire("ui", "pop_msg", "Films need a faster machine")
end)

Events.add("sdk", "OnRecordScreenResult", function(_, action, path)
  if action == 0 then
    Questions.at_home {
      title = "Your film is ready", detail = path, yes = "Watch", no = "Later", has_cross = true, on_yes = function() CS.FilmScreen.Show(path) end,
    }
  elseif action == -1 then
    Events.fire("ui", "pop_msg", "The film didn't work out")
  end
end)
