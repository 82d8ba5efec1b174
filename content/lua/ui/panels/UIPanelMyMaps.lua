local MyMaps = Panel "UIPanelMyMaps"

function MyMaps:Awake()
  self:OnClick("Sheet/Close", self.Back)
  self:Fill()
end

function MyMaps:Fill()
  local content = self:Get("Sheet/List/Viewport/Content").transform
  for i = content.childCount - 1, 0, -1 do
    EngineApi.Object.DestroyImmediate(content:GetChild(i).gameObject)
  end
  local ids = CS.LuaCodeBridge.MapEditorGetLocalMaps()
  for i = ids.Count - 1, 0, -1 do
    CS.UIResourcesLoader.ins:LoadLuaComponent("UIMapCard", true, content, false):Show(ids[i], function() self:Fill() end)
  end
  self:Get("Sheet/None"):SetActive(ids.Count == 0)
end

function MyMaps:Back()
  self:Close()
end

function MyMaps:OnDestroy()
  CS.LuaCodeBridge.MapCaptureClearAllTask()
end
