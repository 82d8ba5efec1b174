-- The menu of the map that is being edited: its name, saving, publishing, and leaving. Opened in the editor and while testing the map.
local MapMenu = Panel "UIPanelMapMenu"

local Bridge = CS.LuaCodeBridge
local UI = EngineApi.UI

function MapMenu:Awake()
  self:BindField("Window/Name", Bridge.MapEditorTyrGetCurrentEditName(), Bridge.MapEditorTrySetCurrentName)
  self:BindField("Window/Brief", Bridge.MapEditorTryGetCurrentBrief(), Bridge.MapEditorTrySetCurrentBrief)
  self:OnClick("Window/Close", self.Back)
  self:OnClick("Window/Save", self.Save)
  self:OnClick("Window/Publish", self.Publish)
  self:OnClick("Window/Discard", self.LeaveWithoutSaving)
  self:OnClick("Window/Leave", self.SaveAndLeave)
  self.picture_path = "Window/Picture"
  MapPicture.show(self, function(done)
    Bridge.MapCaptureTryAsyncGetSpriteCurrentEditMap(done, MapPicture.WIDTH, MapPicture.HEIGHT)
  end)
  self:ShowState()
end

-- Changes apply while typing, since the next click may close the panel.
function MapMenu:BindField(path, text, on_changed)
  local field = self:Get(path, UI.InputField)
  field.text = text
  field.onValueChanged:AddListener(function(new) on_changed(new) end)
end

function MapMenu:ShowState()
  local number = Published.get_number(CS.EditorCommands.EditedId)
  self:SetTranslatedText("Window/State", number and Translate("Published as # {0}. Update it when you change it.", number)
    or "Only you have this map so far.")
  self:SetTranslatedText("Window/Publish/Label", number and "🌍 Update" or "🌍 Publish")
end

function MapMenu:Save()
  if CS.EditorCommands.Save() then
    ShowToast("Saved")
    self:Close()
  end
end

function MapMenu:Publish()
  Editor.publish_edited(function()
    if self.gameObject then
      self:Get("Window/Name", UI.InputField).text = Bridge.MapEditorTyrGetCurrentEditName()
      self:ShowState()
    end
  end)
end

function MapMenu:LeaveWithoutSaving()
  self:Close()
  if not CS.EditorCommands.HasChanged then
    Bridge.MapEditorSettingQuit()
    return
  end
  Dialogs.open {
    title = "Are you sure?", detail = "You will lose all unsaved changes.", yes = "Discard", no = "Keep building", is_destructive = true,
    on_yes = Bridge.MapEditorSettingQuit,
  }
end

-- If the map can't be saved, the editor shows a message and stays open.
function MapMenu:SaveAndLeave()
  self:Close()
  Bridge.MapEditorSettingSave(false)
end

function MapMenu:Back()
  self:Close()
end

function MapMenu:OnDestroy()
  MapPicture.release(self)
end
