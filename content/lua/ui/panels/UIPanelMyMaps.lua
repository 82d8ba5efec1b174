local MyMaps = Panel "UIPanelMyMaps"

local Bridge = CS.LuaCodeBridge

local TITLE_HEIGHT = 72
local MAX_POSTER_MAPS = 5

function MyMaps:Awake()
  self:OnClick("Window/Close", self.Back)
  self:OnClick("Window/New", function() Loading.load_scene("MapEditorSelectTheme") end)
  self:OnClick("Window/Poster", self.MakePoster)
end

function MyMaps:Open()
  self:Refresh()
end

-- Saves one image with the player's newest maps, for sharing.
function MyMaps:MakePoster()
  if self.is_busy then
    return
  end
  self.is_busy = true
  local ids = CS.LocalMaps.All()
  local pictures, count = {}, math.min(#ids, MAX_POSTER_MAPS)
  local function finish(title_image)
    self.is_busy = false
    -- MapCaptureAllUgcMap saves the poster. It returns true even if the disk is full.
    local before = ComponentScreenCapture.LastPicture
    Bridge.MapCaptureAllUgcMap(title_image, unpack(pictures, 1, MAX_POSTER_MAPS))
    Events.fire("ui", ComponentScreenCapture.LastPicture ~= before and "ScreenCapture_Success" or "ScreenCapture_Fail")
    EngineApi.Object.Destroy(title_image)
    for _, picture in ipairs(pictures) do
      EngineApi.Object.Destroy(picture.texture)
    end
  end
  local function capture(i)
    if i > count then
      Bridge.CaptureTextImage("poster", finish, MapPicture.WIDTH, TITLE_HEIGHT, Translate("Maps by {0}", Online.name()))
      return
    end
    Bridge.MapCaptureAsyncGetSpriteMapTmp(ids[i - 1], function(picture)
      pictures[#pictures + 1] = picture
      capture(i + 1)
    end, MapPicture.WIDTH, MapPicture.HEIGHT)
  end
  capture(1)
end

function MyMaps:Refresh()
  local ids = CS.LocalMaps.All()
  MyMapList = { ids = ids, panel = self }
  self:Get("Window/List", ReuseScrollView.ReuseScrollViewForUIResourcesLoader):Initialize(#ids)
  self:Get("Window/None"):SetActive(#ids == 0)
  self:Get("Window/Poster"):SetActive(#ids > 0)
end

function MyMaps:Back()
  self:Close()
end

function MyMaps:OnDestroy()
  Bridge.MapCaptureClearAllTask()
end
