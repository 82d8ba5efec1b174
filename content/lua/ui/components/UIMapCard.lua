local Card = Component "UIMapCard"

local Bridge = CS.LuaCodeBridge

function Card:Show(id, on_changed)
  self.id = id
  local name = self:Get("Name", EngineApi.UI.InputField)
  name.text = Bridge.MapEditorGetLocalMapName(id) or ""
  name.onEndEdit:AddListener(function(text) Bridge.MapEditorModifyLocalMapName(id, text) end)
  Bridge.MapCaptureAsyncGetSpriteMapTmp(id, function(picture)
    if picture and self.gameObject then
      local image = self:Get("Picture", EngineApi.UI.Image)
      image.sprite, image.color = picture, EngineApi.Color.white
    end
  end, 456, 256)
  self:OnClick("Edit", function() Bridge.MapEditorRequestEditLocalMap(id) end)
  self:ShowState()
  self:OnClick("Publish", function() Editor.Publish(id, function()
    if self.gameObject then
      name.text = Bridge.MapEditorGetLocalMapName(id) or ""
      self:ShowState()
    end
  end) end)
  self:OnClick("Copy", function()
    Bridge.MapEditorRequestUploadCloudMap(id, function(answer)
      Events.fire("ui", "pop_msg", answer:find("ret:ok", 1, true) and "The server keeps a copy of this map now" or "The server can't keep a copy of this map")
    end)
  end)
  self:OnClick("Delete", function()
    Events.fire("UI", "ShowDialogYesNoDefaultSort", "Delete this map?", "It will be gone for good.", "Delete", "Keep", function()
      CS.LocalMaps.Delete(id)
      on_changed()
    end)
  end)
end

function Card:ShowState()
  self:Say("Publish/Label", Editor.PublishedAs(self.id) and "🌍 Update" or "🌍 Publish")
end
