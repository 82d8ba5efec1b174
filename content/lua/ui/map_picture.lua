-- The preview image of a map, on a card that its list may reuse for other maps. The image's object is "Picture", or the one at the card's picture_path.
--
--   MapPicture.show(card, function(done) ... end)     the function requests an image of WIDTH x HEIGHT, and passes it to done
MapPicture = { WIDTH = 456, HEIGHT = 256 }

-- Releases the image, since players may scroll through thousands of maps.
function MapPicture.release(card)
  if card.picture then
    EngineApi.Object.Destroy(card.picture.texture)
    card.picture = nil
  end
end

local function set_picture(card, picture)
  MapPicture.release(card)
  card.picture = picture
  local image = card:Get(card.picture_path or "Picture", EngineApi.UI.Image)
  image.sprite, image.color = picture, picture and EngineApi.Color.white or EngineApi.Color.New(0.94, 0.89, 0.95, 1)
end

function MapPicture.show(card, request_picture)
  local request = {}
  card.picture_request = request
  set_picture(card, nil)
  request_picture(function(picture)
    if picture and card.gameObject and card.picture_request == request then
      set_picture(card, picture)
    elseif picture then
      EngineApi.Object.Destroy(picture.texture)
    end
  end)
end
