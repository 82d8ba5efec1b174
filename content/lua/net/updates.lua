-- Notifies players of new versions. The game downloads updates automatically, and restarts with them when the player is idle on the start screen or in the
-- town.

-- The result of a version check, and that of a download.
local NEW_PROGRAM, DOWNLOADED = 1, 2

local was_download_offered

Events.add("Patcher", "PATCHER_CHECK_VERSION_RESULT", function(result)
  if result == NEW_PROGRAM then
    Online.problem = Online.OUTDATED
  end
  if result == NEW_PROGRAM and not was_download_offered then
    was_download_offered = true
    Dialogs.open_in_hub {
      title = "There is a new version", detail = "Yours can't go online any more.", yes = "Download", no = "Later",
      on_yes = CS.LuaCodeBridge.PatcherStartInstallerDownload,
    }
  end
end)

local was_disk_error_shown

Events.add("Patcher", "PATCHER_DL_DONE", function(result, reason, is_disk_error)
  if result == DOWNLOADED then
    return
  end
  if is_disk_error and not was_disk_error_shown then
    was_disk_error_shown = true
    ShowToast("There is a new version, but no room for it on the disk.")
  end
  EngineApi.Debug.LogWarning("The new files didn't come: " .. (reason or ""))
end)

Events.add("Patcher", "WILL_RESTART", function()
  ShowToast("New content is available. Restarting now!")
end)

-- Somebody in the same room has other levels, pieces or weapons. A restart helps if one of the games has an update that the other doesn't use yet.
Events.add("lobby", "differs", function(other)
  ShowToast("{0}'s game has other levels, so you may see different fights. Restart or update both.", other.name)
end)

-- Whether the player waits for a match or a scene. The C# code asks before it restarts the game for an update.
function IsPlayerWaiting()
  return Loading.is_changing_scene() or MatchRequest.is_pending()
end
