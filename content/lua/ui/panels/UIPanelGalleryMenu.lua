-- The buttons while the player is on somebody's map.
local GalleryMenu = Panel "UIPanelGalleryMenu"

-- Where the votes cover neither the on-screen sticks nor the results of a race.
local ABOVE_STICKS = EngineApi.Vector2.New(-18, 490)

function GalleryMenu:Awake()
  if EngineApi.Preferences.GetInt("ShowTouchControls") == 1 then
    self:Get("Votes").transform.anchoredPosition = ABOVE_STICKS
  end
  self.menu = self:Get("", CS.UIPanelGalleryMenu)
  self:OnClick("Row/Next", function() self.menu:OnClickNext() end)
  self:OnClick("Row/Home", self.Back)
end

-- If the player has chosen a map from the list, there is no next one: they go back to the list.
function GalleryMenu:Open(is_chosen)
  self:Get("Row/Next"):SetActive(not is_chosen)
  if is_chosen then
    self:SetTranslatedText("Row/Home/Label", "← Gallery")
  end
end

function GalleryMenu:Back()
  Events.fire("Game", "LEAVE_MATCH")
end
