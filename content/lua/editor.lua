-- The map editor's menu, publishing maps, and recovering unsaved changes after the game was closed during editing.
local Bridge = CS.LuaCodeBridge

Editor = {}

Events.add("map_editor", "open_settings", function()
  Panels.open("UIPanelMapMenu", Layer.Dialog)
end)

-- Recovery is offered once after each start of the game and after each visit to the editor.
local was_recovery_offered = false

function Editor.on_entered()
  was_recovery_offered = false
end

function Editor.offer_recovery()
  if was_recovery_offered or not Bridge.MapEditorHasAutoRecover() then
    return
  end
  was_recovery_offered = true
  Dialogs.open_in_hub {
    title = "Recover your map?", detail = "The game closed while you were building. Do you want your unsaved changes back?",
    yes = "Restore", no = "Discard",
    on_yes = function()
      local is_restored = Bridge.MapEditorHasAutoRecover_YES()
      ShowToast(is_restored and Translate("It's back in your maps, as it was at {0}", CS.Recovery.RestoredBackupTime) or "It couldn't be restored")
    end,
    on_no = function()
      -- Discarding takes a second confirmation, since hours of work may be lost.
      was_recovery_offered = false
      Dialogs.open {
        title = "Are you sure?", detail = "You will lose all unsaved changes.", yes = "Discard", no = "Keep", is_destructive = true,
        on_yes = Bridge.MapEditorHasAutoRecover_NO, on_no = Editor.offer_recovery,
      }
    end,
  }
end

local NO_SERVER = "It couldn't be published. Is there a server?"
local REJECTED = "The server couldn't take the map. Its log may say why"
local ERROR_TEXTS = { silence = NO_SERVER, full = "Too many published maps. Remove one first: Gallery > By me" }

-- Further clicks are ignored until the server has responded, or the map would be published twice.
local is_publishing = false

-- Returns false and shows a toast if there is no server.
local function start_publishing(id)
  -- Online.me isn't checked: a connection that was just lost may be back in a moment.
  if Online.problem or not CS.ServerAddress.HasServer then
    ShowToast(NO_SERVER)
    return false
  end
  is_publishing = true
  Events.fire("ui", "wait", "publishing")
  Published.claim(id)
  return true
end

local function finish_publishing(id, result, number_or_error)
  is_publishing = false
  Events.fire("ui", "hide_wait", "publishing")
  if result ~= 0 then
    ShowToast(ERROR_TEXTS[number_or_error] or REJECTED)
    return
  end
  local was_published = Published.set(id, number_or_error)
  ShowToast(was_published and "Updated! Everybody gets the new one" or "Published! Everybody can play it now")
end

-- problem: why the map can't be published; empty if it can. The map is only saved for publishing after the player has confirmed.
local function confirm_publishing(id, problem, publish)
  if is_publishing then
    return
  end
  if problem ~= "" then
    ShowToast(problem)
  elseif Published.get_number(id) then
    Dialogs.open {
      title = "Update this map?", detail = "This replaces the version in the gallery.", yes = "Update", no = "Not yet", on_yes = publish,
    }
  else
    Dialogs.open {
      title = "Publish this map?", detail = "Everybody will find it in the gallery. You can go on building and update it later.",
      yes = "Publish", no = "Not yet", on_yes = publish,
    }
  end
end

local MAX_NAME_LENGTH = 24

-- The default name for published maps that have none.
local function get_default_name()
  local name = Translate("{0}'s map", Online.name())
  local _, length = name:gsub("[^\128-\191]", "")
  return length <= MAX_NAME_LENGTH and name or Online.name()
end

-- Publishes one of the player's maps. It also stays in their own list.
function Editor.publish(id, done)
  confirm_publishing(id, CS.Publishing.GetProblem(id), function()
    if Bridge.ProcessPlayerName(Bridge.MapEditorGetLocalMapName(id)) == "" then
      Bridge.MapEditorModifyLocalMapName(id, get_default_name())
    end
    if start_publishing(id) then
      Bridge.MapEditorGeneralPublishLocal(id, function(result, number_or_error)
        finish_publishing(id, result, number_or_error)
        done()
      end)
    end
  end)
end

-- The same for the map that is being edited.
function Editor.publish_edited(done)
  confirm_publishing(CS.EditorCommands.EditedId, CS.EditorCommands.PublishProblem, function()
    if Bridge.ProcessPlayerName(Bridge.MapEditorTyrGetCurrentEditName()) == "" then
      Bridge.MapEditorTrySetCurrentName(get_default_name())
    end
    if CS.EditorCommands.Save() and start_publishing(CS.EditorCommands.EditedId) then
      local id = CS.EditorCommands.EditedId
      Bridge.MapEditorSettingPublish(function(is_published, number_or_error)
        finish_publishing(id, is_published and 0 or 1, number_or_error)
        done()
      end)
    end
  end)
end

Events.add("Host", "MAP_EDITOR_PREVIEW_ON_CLICK_UPLOAD", function()
  Panels.open("UIPanelMapMenu", Layer.Dialog)
end)
