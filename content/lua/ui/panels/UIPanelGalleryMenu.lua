local GalleryMenu = Panel "UIPanelGalleryMenu"

function GalleryMenu:Awake()
  self.menu = self:Get("", CS.UIPanelGalleryMenu)
  self:OnClick("Next", function() self.menu:OnClickNext() end)
  self:OnClick("Home", self.Back)
end

function GalleryMenu:Back()
  self.menu:OnClickReturn()
end
