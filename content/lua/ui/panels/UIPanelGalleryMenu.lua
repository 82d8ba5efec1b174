local GalleryMenu = Panel "UIPanelGalleryMenu"

function GalleryMenu:Awake()
  self.menu = self:Get("", CS.UIPanelGalleryMenu)
  self:OnClick("Next", function() self.menu:OnClickNext() end)
  self:OnClick("Home", self.Back)
end

-- A map that was chosen has none after it.
function GalleryMenu:Open(is_chosen)
  self:Get("Next"):SetActive(not is_chosen)
end

function GalleryMenu:Back()
  self.menu:OnClickReturn()
end
