-- Takes new versions of the game's files: quietly while one plays, and starts the game anew once nobody is in a match.
local Bridge = CS.LuaCodeBridge

local NEW_PROGRAM, NEW_FILES = 1, 2
-- Seconds until another attempt.
local PATIENCE = 60

local record
local is_ready

local function try_later()
  CS.Timers.ins:SetTimeoutSteady(PATIENCE, Bridge.TryCheckGatewayStatus)
end

local function restart_if_free()
  if is_ready and EngineApi.SceneManager.activeScene.name == "GameLogin" then
    is_ready = false
    Events.fire("ui", "pop_msg", "The game has got new things. Here they come!")
    CS.Timers.ins:SetTimeoutSteady(1.5, CS.RestartHandler.RestartForHotUpdate)
  end
end

local function finish()
  if CS.DevConfig.WillRebotClient then
    CS.DevConfig.WillRebotClient = false
    is_ready = true
    restart_if_free()
  else
    Bridge.TryCheckGatewayStatus()
  end
end

local has_asked

Events.add("Patcher", "PATCHER_CHECK_VERSION_RESULT", function(result, latest)
  record = latest
  if result == NEW_FILES then
    Bridge.PatcherCheckFile(true)
  elseif result == NEW_PROGRAM and not has_asked then
    has_asked = true
    Events.fire("UI", "ShowDialogYesNoDefaultSort", "There is a new version", "This one can't go online any more.", "Get it", "Later", Bridge.PatcherStartInstallerDownload)
  end
end)

Events.add("Patcher", "PATCHER_FS_DONE", function(result)
  if result == 0 then
    finish()
  elseif result == 2 or not Bridge.PatcherStartUpdate(record.CDN) then
    try_later()
  end
end)

local has_told

Events.add("Patcher", "PATCHER_DL_DONE", function(result, why, is_disk_error)
  if result == 2 then
    finish()
  else
    if is_disk_error and not has_told then
      has_told = true
      Events.fire("ui", "pop_msg", "There is a new version, but no room for it on the disk.")
    end
    EngineApi.Debug.LogWarning("The new files didn't come: " .. (why or ""))
    try_later()
  end
end)

Events.add("Scene", "LOADED", restart_if_free)

-- Whoever is online for hours shall get them too.
Events.add("Net", "RPC_CLIENT_TICK", function()
  if EngineApi.SceneManager.activeScene.name == "GameLogin" then
    Bridge.PatcherCheckVersion(true)
  end
end)
