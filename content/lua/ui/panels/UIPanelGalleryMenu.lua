local GalleryMenu = Panel "UIPanelGalleryMenu"

function GalleryMenu:Awake()
  self.menu = self:Get("", CS.UIPanelGalleryMenu)
  self:OnClick("Row/Next", function() self.menu:OnClickNext() end)
  self:OnClick("Row/Home", self.Back)
end

-- A map that was chosen has none after it; one goes back to where it was chosen.
function GalleryMenu:Open(is_chosen)
  self:Get("Row/Next"):SetActive(not is_chosen)
  if is_chosen then
    self:Say("Row/Home/Label", "← Maps")
  end
end

function GalleryMenu:Back()
  Events.fire("Game", "LEAVE_MATCH")
end
