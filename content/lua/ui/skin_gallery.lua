-- The hall of statues: players who touch one put its outfit on, or take it off.
local Bridge = CS.LuaCodeBridge

local GAP, TILE = 2.6, 8

-- The layers of a statue's objects.
local PICTURE, STAR = 1, 2

SkinGallery = {}

local fitting

local function show_worn(item)
  Bridge.SkinGallerySetSpriteVisible(item.id, STAR, fitting:Has(item.id) and 1 or 0)
end

function SkinGallery.Open()
  fitting = CS.Wardrobe.Try()
  local statues = CS.SkinGallerySpriteMgr.ins.transform
  local place = 0
  SkinGallery.items = {}
  for _, kind in ipairs { "Head", "Suit", "Extra" } do
    local items = CS.Wardrobe.OfKind(kind)
    for i = 0, #items - 1 do
      Bridge.AddNewSkinGallery(0, 0, place)
      local statue = statues:GetChild(statues.childCount - 1).gameObject
      statue.name = "Statue" .. items[i].id
      statue:GetComponent(CS.SkinGallerySpriteController).CurrentStatueID = items[i].id
      statue:GetComponent(CS.RaycasDetectOnSprite).CurrentStatue = items[i].id
      SkinGallery.items[#SkinGallery.items + 1] = items[i]
      place = place - GAP
    end
  end
  Bridge.ResetSkinGalleryNpcControllers()
  for _, item in ipairs(SkinGallery.items) do
    Bridge.SkinGallerySetSetSceneSprite(item.id, PICTURE, "Skins", item.name)
    show_worn(item)
  end
  for z = TILE, place - TILE, -TILE do
    Bridge.AddNewFillbackGround(0, 0, z)
  end
  Bridge.SetCubePos(0, 6, place - 9)
  Bridge.AddNewNPC("keeper")
end

Events.add("SkinGallery", "ShowSkinGallery", function(id)
  fitting:Change(id)
  fitting:Keep()
  for _, item in ipairs(SkinGallery.items) do
    show_worn(item)
  end
end)
