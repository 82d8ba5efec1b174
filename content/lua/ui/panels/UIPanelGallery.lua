local Gallery = Panel "UIPanelGallery"

function Gallery:Awake()
  self:OnClick("Left/Back", function() Events.fire("Game", "PLAY") end)
end
