-- One of the player's own maps. The list reuses its cards for other maps.
local Card = Component "UIMyMapCard"

local Bridge = CS.LuaCodeBridge

function Card:Awake()
  self:Get("Name", EngineApi.UI.InputField).onEndEdit:AddListener(function(text)
    -- If the name hasn't changed, nothing is saved, and a map never gets an empty name.
    local name = Bridge.MapEditorGetLocalMapName(self.id)
    if text ~= name then
      if not Bridge.MapEditorModifyLocalMapName(self.id, text) and text ~= "" then
        ShowToast(name and "It couldn't be saved. Is the disk full?" or "This map can't be read")
      end
      self:ShowName()
    end
  end)
  self:OnClick("Edit", function()
    if not Bridge.MapEditorRequestEditLocalMap(self.id) then
      ShowToast("This map can't be read")
    end
  end)
  self:OnClick("Publish", function()
    Editor.publish(self.id, function()
      if self.gameObject then
        self:ShowName()
        self:ShowPublishLabel()
      end
    end)
  end)
  self:OnClick("BackUp", self.BackUp)
  self:OnClick("Delete", self.Delete)
end

-- If the player is online, a published map is first removed from the gallery. If that fails, it is kept here, too.
function Card:Delete()
  local id, list = self.id, MyMapList
  local function delete()
    CS.LocalMaps.Delete(id)
    if list.panel.gameObject then
      list.panel:Refresh()
    end
  end
  local is_published, is_online = Published.get_number(id) ~= nil, Online.me ~= nil
  local consequence = not is_published and "It will be gone for good."
    or is_online and "It will be gone for good, and nobody else will find it any more."
    or "It will be gone from this computer for good. The server isn't responding, so it stays in the gallery."
  Dialogs.open {
    title = "Delete this map?", detail = consequence, yes = "Delete", no = "Keep", is_destructive = true,
    on_yes = function()
      if not is_published or not is_online then
        delete()
        return
      end
      Published.remove(id, function(failure)
        if failure then
          ShowToast(Online.offline_reason())
        else
          delete()
        end
      end)
    end,
  }
end

-- The index counts from 1.
function Card:StartRenderReuseScrollViewItem(index)
  -- A name that is being edited belongs to the card's last map.
  self:Get("Name", EngineApi.UI.InputField):DeactivateInputField()
  self.id = MyMapList.ids[index - 1]
  self:ShowName()
  MapPicture.show(self, function(done)
    Bridge.MapCaptureAsyncGetSpriteMapTmp(self.id, done, MapPicture.WIDTH, MapPicture.HEIGHT)
  end)
  self:ShowPublishLabel()
end

-- The server keeps one backup of each map. Players who look for it after a mishap also come to this button, and mustn't replace it by mistake.
function Card:BackUp()
  local id = self.id
  Dialogs.open {
    title = "Back up this map?", detail = "An earlier backup will be replaced. To get that one back instead: Gallery > Backups",
    yes = "Back up", no = "Not now",
    on_yes = function()
      Bridge.MapEditorRequestUploadCloudMap(id, function(answer)
        ShowToast(answer:find("ret:ok", 1, true) and "This map is backed up on the server"
          or answer:find("why:full", 1, true) and "You can't have more backups on the server. Delete one first"
          or "The server couldn't back up this map")
      end)
    end,
  }
end

function Card:ShowName()
  self:Get("Name", EngineApi.UI.InputField).text = Bridge.MapEditorGetLocalMapName(self.id) or ""
end

function Card:ShowPublishLabel()
  self:SetTranslatedText("Publish/Label", Published.get_number(self.id) and "🌍 Update" or "🌍 Publish")
end

function Card:OnDestroy()
  MapPicture.release(self)
end
