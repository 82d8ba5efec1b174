-- The hall of statues: each shows a skin, and players who click it put the skin on or take it off.
local Bridge = CS.LuaCodeBridge

local STATUE_DISTANCE, BACKGROUND_WIDTH = 2.6, 8

-- The layers of a statue: a picture of the skin, and a star if the player wears it.
local PICTURE_LAYER, STAR_LAYER = 1, 2

SkinGallery = {}

-- What the player wears. Each change applies at once.
local outfit

local function update_star(item)
  Bridge.SkinGallerySetSpriteVisible(item.id, STAR_LAYER, outfit:Has(item.id) and 1 or 0)
end

function SkinGallery.open()
  outfit = CS.Wardrobe.StartPreview()
  local statues = CS.SkinGallerySpriteMgr.ins.transform
  local next_z = 0
  SkinGallery.items = {}
  for _, kind in ipairs { "Head", "Suit", "Extra" } do
    local items = CS.Wardrobe.OfKind(kind)
    for i = 0, #items - 1 do
      Bridge.AddNewSkinGallery(0, 0, next_z)
      local statue = statues:GetChild(statues.childCount - 1).gameObject
      statue.name = "Statue" .. items[i].id
      statue:GetComponent(CS.SkinGallerySpriteController).CurrentStatueID = items[i].id
      statue:GetComponent(CS.RaycasDetectOnSprite).CurrentStatue = items[i].id
      SkinGallery.items[#SkinGallery.items + 1] = items[i]
      next_z = next_z - STATUE_DISTANCE
    end
  end
  Bridge.ResetSkinGalleryNpcControllers()
  for _, item in ipairs(SkinGallery.items) do
    Bridge.SkinGallerySetSetSceneSprite(item.id, PICTURE_LAYER, "Skins", item.name)
    update_star(item)
  end
  for z = BACKGROUND_WIDTH, next_z - BACKGROUND_WIDTH, -BACKGROUND_WIDTH do
    Bridge.AddNewFillbackGround(0, 0, z)
  end
  Bridge.SetCubePos(0, 6, next_z - 9)
  Bridge.AddNewNPC("keeper")
end

-- The player has clicked a statue.
Events.add("SkinGallery", "ShowSkinGallery", function(id)
  outfit:Toggle(id)
  outfit:Apply()
  for _, item in ipairs(SkinGallery.items) do
    update_star(item)
  end
end)
