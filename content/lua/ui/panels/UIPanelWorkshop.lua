local Workshop = Panel "UIPanelWorkshop"

function Workshop:Awake()
  self:OnClick("Left/Back", self.Back)
  self:OnClick("Right/Mine", function() Panels.Open("UIPanelMyMaps", Layer.Dialog) end)
  self:OnClick("Find/Maps", function() Panels.Open("UIPanelGallery", Layer.Dialog) end)
end

function Workshop:Back()
  Loading.Scene("GameLogin")
end
