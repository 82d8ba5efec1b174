local SkinGalleryPanel = Panel "UIPanelSkinGallery"

function SkinGalleryPanel:Awake()
  self:OnClick("Left/Back", function() Events.fire("Game", "GO_TO_HUB") end)
end
