local SelectTheme = Panel "UIPanelSelectTheme"

function SelectTheme:Awake()
  self:OnClick("Left/Back", self.Back)
  self:OnClick("Middle/Mine", function() Panels.open("UIPanelMyMaps", Layer.Dialog) end)
end

function SelectTheme:Back()
  Loading.load_scene("MapEditorEntry")
end
