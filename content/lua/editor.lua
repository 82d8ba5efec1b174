-- Around the map editor: its menu, publishing, and recovering a map after the game was interrupted.
local Bridge = CS.LuaCodeBridge

Editor = {}

function Editor.Confirm(title, text, yes, no, on_yes, on_no)
  Dialogs.open { title = title, detail = text, yes = yes, no = no, on_yes = on_yes, on_no = on_no }
end

-- For actions that can't be undone.
function Editor.ConfirmDestructive(title, text, yes, no, on_yes, on_no)
  Dialogs.open { title = title, detail = text, yes = yes, no = no, on_yes = on_yes, on_no = on_no, is_destructive = true }
end

Events.add("map_editor", "open_settings", function()
  Panels.Open("UIPanelMapMenu", Layer.Dialog)
end)

-- Asked once for each visit to the editor. Players who give no answer are asked again the next time.
local has_asked = false

function Editor.OnEntered()
  has_asked = false
end

function Editor.OfferRecovery()
  if has_asked or not Bridge.MapEditorHasAutoRecover() then
    return
  end
  has_asked = true
  Dialogs.open_in_hub {
    title = "Recover your map?", detail = "The game closed while you were building. Do you want your unsaved changes back?",
    yes = "Restore", no = "Discard",
    on_yes = function()
      local is_back = Bridge.MapEditorHasAutoRecover_YES()
      ShowToast(is_back and Utils.GetLangWords("It's back in your maps, as it was at {0}", CS.Recovery.RestoredState) or "It couldn't be restored")
    end,
    on_no = function()
      -- A careless click must not cost an evening's work.
      has_asked = false
      Editor.ConfirmDestructive("Are you sure?", "You will lose all unsaved changes.", "Discard", "Keep", Bridge.MapEditorHasAutoRecover_NO,
        Editor.OfferRecovery)
    end,
  }
end

local FAILED = "It couldn't be published. Is there a server?"
local REFUSED = "The server couldn't take the map. Its log may say why"
local REASONS = { silence = FAILED, full = "Too many published maps. Remove one first: Gallery > By me" }

-- Until the server has answered, another click would publish the map twice.
local is_busy = false

-- Returns false if there is no server, and tells the player.
local function begin(id)
  -- A connection that was lost just now may be restored in a moment.
  if Online.refusal or not CS.ServerAddress.IsKnown then
    ShowToast(FAILED)
    return false
  end
  is_busy = true
  Events.fire("ui", "wait", "publishing")
  Published.Claim(id)
  return true
end

local function finish(id, result, public)
  is_busy = false
  Events.fire("ui", "hide_wait", "publishing")
  if result ~= 0 then
    ShowToast(REASONS[public] or REFUSED)
    return
  end
  local was_public = Published.Set(id, public)
  ShowToast(was_public and "Updated! Everybody gets the new one" or "Published! Everybody can play it now")
end

-- why_not: why the map can't be published. Then the player isn't asked, and the map isn't saved for publishing.
local function ask_to_publish(id, why_not, publish)
  if is_busy then
    return
  end
  if why_not ~= "" then
    ShowToast(why_not)
  elseif Published.GetNumber(id) then
    Editor.Confirm("Update this map?", "This replaces the version in the gallery.", "Update", "Not yet", publish)
  else
    Editor.Confirm("Publish this map?", "Everybody will find it in the gallery. You can go on building and update it later.", "Publish", "Not yet",
      publish)
  end
end

local LONGEST_NAME = 24

-- The default name for published maps that have none.
local function usual_name()
  local name = Utils.GetLangWords("{0}'s map", Online.name())
  local _, letters = name:gsub("[^\128-\191]", "")
  return letters <= LONGEST_NAME and name or Online.name()
end

-- Publishes one of the player's maps. It also stays in their own list.
function Editor.Publish(id, done)
  ask_to_publish(id, CS.Publishing.WhyNot(id), function()
    if Bridge.ProcessPlayerName(Bridge.MapEditorGetLocalMapName(id)) == "" then
      Bridge.MapEditorModifyLocalMapName(id, usual_name())
    end
    if begin(id) then
      Bridge.MapEditorGeneralPublishLocal(id, function(result, public)
        finish(id, result, public)
        done()
      end)
    end
  end)
end

-- The same for the map that is being edited.
function Editor.PublishEdited(done)
  ask_to_publish(CS.EditorDoor.EditedId, CS.EditorDoor.WhyNotPublish, function()
    if Bridge.ProcessPlayerName(Bridge.MapEditorTyrGetCurrentEditName()) == "" then
      Bridge.MapEditorTrySetCurrentName(usual_name())
    end
    if CS.EditorDoor.Save() and begin(CS.EditorDoor.EditedId) then
      local id = CS.EditorDoor.EditedId
      Bridge.MapEditorSettingPublish(function(is_done, public)
        finish(id, is_done and 0 or 1, public)
        done()
      end)
    end
  end)
end

Events.add("Host", "MAP_EDITOR_PREVIEW_ON_CLICK_UPLOAD", function()
  Panels.Open("UIPanelMapMenu", Layer.Dialog)
end)
