local Workshop = Panel "UIPanelWorkshop"

function Workshop:Awake()
  self:OnClick("Left/Back", self.Back)
  self:OnClick("Right/Mine", function() Panels.open("UIPanelMyMaps", Layer.Dialog) end)
  self:OnClick("Find/Maps", function() Panels.open("UIPanelGallery", Layer.Dialog) end)
end

function Workshop:Back()
  Loading.load_scene("GameLogin")
end
