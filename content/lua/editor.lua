-- The way out of the map editor, and the way back to a map that was interrupted.
local Bridge = CS.LuaCodeBridge

local function ask(title, text, yes, no, on_yes, on_no)
  Events.fire("UI", "ShowDialogYesNoDefaultSort", title, text, yes, no, on_yes, on_no)
end

Events.add("map_editor", "open_settings", function()
  ask("Done for now?", "Your map can be kept and finished another day.", "Save and leave", "Throw changes away",
    function() Bridge.MapEditorSettingSave(false) end,
    function()
      ask("Are you sure?", "All that you have built since you saved is gone then.", "Throw away", "Go on building", Bridge.MapEditorSettingQuit)
    end)
end)

-- Once for each start: whoever says no to neither answer is asked the next time.
local has_asked = false

Editor = {}

function Editor.OfferRecovery()
  if has_asked or not Bridge.MapEditorHasAutoRecover() then
    return
  end
  has_asked = true
  ask("Your map is still there", "The game ended while you were building. Shall the map be as it was at the end?", "Bring it back", "Forget it", function()
    Events.fire("ui", "pop_msg", Bridge.MapEditorHasAutoRecover_YES() and "It is among your maps" or "It couldn't be brought back")
  end, Bridge.MapEditorHasAutoRecover_NO)
end

local RESULTS = { [0] = "Published! Everybody can play it now", "It couldn't be published. Is there a server?", "There is nothing on this map yet" }

-- Gives one of the player's maps to everybody. It stays among his own, too.
function Editor.Publish(id, done)
  ask("Publish this map?", "Everybody will find it in the gallery. A published map can't be changed any more.", "Publish", "Not yet", function()
    Bridge.MapEditorGeneralPublishLocal(id, function(result)
      Events.fire("ui", "pop_msg", RESULTS[result])
      if done then
        done()
      end
    end)
  end)
end

Events.add("Host", "MAP_EDITOR_PREVIEW_ON_CLICK_UPLOAD", function()
  ask("Publish this map?", "Everybody will find it in the gallery. A published map can't be changed any more.", "Publish", "Not yet", function()
    Bridge.MapEditorSettingPublish(function(is_done)
      Events.fire("ui", "pop_msg", RESULTS[is_done and 0 or 1])
    end)
  end)
end)
