-- Around the map editor: its menu, publishing, and the way back to a map that was interrupted.
local Bridge = CS.LuaCodeBridge
local Preferences = EngineApi.Preferences

Editor = {}

function Editor.Ask(title, text, yes, no, on_yes, on_no)
  Events.fire("UI", "ShowDialogYesNoDefaultSort", title, text, yes, no, on_yes, on_no)
end

-- About what can't be taken back.
function Editor.AskForGood(title, text, yes, no, on_yes, on_no)
  Events.fire("UI", "ShowDialogYesNoDefaultSort", title, text, yes, no, on_yes, on_no, nil, true)
end

local function say(text)
  Events.fire("ui", "pop_msg", text)
end

Events.add("map_editor", "open_settings", function()
  Panels.Open("UIPanelMapMenu", Layer.Dialog)
end)

-- Once for each visit to the editor: whoever says no to neither answer is asked the next time.
local has_asked = false

function Editor.Entered()
  has_asked = false
end

function Editor.OfferRecovery()
  if has_asked or not Bridge.MapEditorHasAutoRecover() then
    return
  end
  has_asked = true
  Editor.Ask("Your map is still there", "The game ended while you were building. Shall the map be as it was at the end?", "Bring it back", "Forget it", function()
    local is_back = Bridge.MapEditorHasAutoRecover_YES()
    say(is_back and Utils.GetLangWords("It is among your maps, as it was at {0}", CS.Recovery.RestoredState) or "It couldn't be brought back")
  end, function()
    -- A careless click must not cost an evening's work.
    Editor.AskForGood("Are you sure?", "All that you have built since you saved is gone then.", "Throw away", "Keep", Bridge.MapEditorHasAutoRecover_NO, function()
      has_asked = false
      Editor.OfferRecovery()
    end)
  end)
end

-- Each server has numbers of its own for maps.
local SERVER = "map_server"
-- Seconds until a question that got lost is asked again.
local PAUSE = 10

Events.add("Online", "LOGIN", function(answer)
  local store = tostring(answer.store)
  if store ~= Preferences.GetString(SERVER, "") then
    CS.Publishing.ForgetDownloads()
    Preferences.SetString(SERVER, store)
    Preferences.Save()
  end
end)

local function key(id)
  return "published_" .. Preferences.GetString(SERVER, "") .. "_" .. id
end

-- The id under which everybody finds one of the player's maps; nil for none.
function Editor.PublishedAs(id)
  local public = Preferences.GetString(key(id), "")
  return public ~= "" and public or nil
end

-- Its author has taken it back: the next time they publish it anew.
function Editor.ForgetPublished(public)
  local ids = CS.LocalMaps.All()
  for i = 0, #ids - 1 do
    if Editor.PublishedAs(ids[i]) == public then
      Preferences.DeleteKey(key(ids[i]))
    end
  end
  Preferences.Save()
end

local FAILED = { "It couldn't be published. Is there a server?", "There is nothing on this map yet" }

-- Until an answer comes, so that no old state stays public beside the new one.
local function replace(before, public)
  local server = Preferences.GetString(SERVER, "")
  Rpc.ask("map.remove", { id = before, successor = public }, function(_, failure)
    if failure == "offline" or failure == "login" then
      CS.Timers.ins:SetTimeoutSteady(PAUSE, function()
        if Preferences.GetString(SERVER, "") == server then
          replace(before, public)
        end
      end)
    end
  end)
end

-- Until the server has answered, another click would publish the map twice.
local is_busy = false

local function begin()
  is_busy = true
  Events.fire("ui", "wait")
end

-- A published map never changes, since others keep it. The new state takes the place of the one before, and its votes.
local function finish(id, result, public)
  is_busy = false
  Events.fire("ui", "hide_wait")
  if result ~= 0 then
    say(FAILED[result])
    return
  end
  local before = Editor.PublishedAs(id)
  Preferences.SetString(key(id), public)
  Preferences.Save()
  if before then
    replace(before, public)
  end
  CS.MapMyGalleryRunner.BeginWithNewest()
  say(before and "Updated! Everybody gets the new one" or "Published! Everybody can play it now")
end

local function ask_to_publish(id, publish)
  if is_busy then
    return
  end
  if Editor.PublishedAs(id) then
    Editor.Ask("Update this map?", "Everybody will find it in the gallery as it is now.", "Update", "Not yet", publish)
  else
    Editor.Ask("Publish this map?", "Everybody will find it in the gallery. You can go on building and update it later.", "Publish", "Not yet", publish)
  end
end

-- Others want to call it something.
local function usual_name()
  return Utils.GetLangWords("{0}'s map", Online.name())
end

-- Gives one of the player's maps to everybody. It stays among their own, too.
function Editor.Publish(id, done)
  ask_to_publish(id, function()
    if Bridge.MapEditorGetLocalMapName(id) == "" then
      Bridge.MapEditorModifyLocalMapName(id, usual_name())
    end
    begin()
    Bridge.MapEditorGeneralPublishLocal(id, function(result, public)
      finish(id, result, public)
      done()
    end)
  end)
end

-- The same with the map that is being built.
function Editor.PublishEdited(done)
  ask_to_publish(CS.EditorDoor.EditedId, function()
    if Bridge.MapEditorTyrGetCurrentEditName() == "" then
      Bridge.MapEditorTrySetCurrentName(usual_name())
    end
    if CS.EditorDoor.Save() then
      local id = CS.EditorDoor.EditedId
      begin()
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
