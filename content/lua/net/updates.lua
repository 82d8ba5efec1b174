-- Tells players about new versions. The game downloads them by itself, and restarts with them when nobody is playing.
local NEW_PROGRAM = 1

local has_asked

Events.add("Patcher", "PATCHER_CHECK_VERSION_RESULT", function(result)
  if result == NEW_PROGRAM then
    Online.refusal = "The server needs a newer version of the game."
  end
  if result == NEW_PROGRAM and not has_asked then
    has_asked = true
    Dialogs.open_in_hub {
      title = "There is a new version", detail = "Yours can't go online any more.", yes = "Download", no = "Later",
      on_yes = CS.LuaCodeBridge.PatcherStartInstallerDownload,
    }
  end
end)

local has_told

Events.add("Patcher", "PATCHER_DL_DONE", function(result, why, is_disk_error)
  if result == 2 then
    return
  end
  if is_disk_error and not has_told then
    has_told = true
    ShowToast("There is a new version, but no room for it on the disk.")
  end
  EngineApi.Debug.LogWarning("The new files didn't come: " .. (why or ""))
end)

Events.add("Patcher", "RESTARTS", function()
  ShowToast("New content is available. Downloading it now!")
end)

-- The host asks before it restarts: a player who waits for a match or for a scene isn't interrupted.
function IsOnTheWay()
  return Loading.is_changing_scene() or MatchRequest.is_pending()
end
