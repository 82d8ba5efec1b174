local GalleryMenu = Panel "UIPanelGalleryMenu"

-- Where sticks on the screen have the place of the votes: above them, and beside what is said after a race.
local ABOVE_STICKS = EngineApi.Vector2.New(-18, 490)

function GalleryMenu:Awake()
  if EngineApi.Preferences.GetInt("ShowTouchControls") == 1 then
    self:Get("Votes").transform.anchoredPosition = ABOVE_STICKS
  end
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
