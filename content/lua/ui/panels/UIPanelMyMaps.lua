local MyMaps = Panel "UIPanelMyMaps"

local Bridge = CS.LuaCodeBridge

local WIDTH, HEIGHT, TITLE = 456, 256, 72
local MOST_ON_POSTER = 5

function MyMaps:Awake()
  self:OnClick("Sheet/Close", self.Back)
  self:OnClick("Sheet/New", function() Loading.Scene("MapEditorSelectTheme") end)
  self:OnClick("Sheet/Poster", self.MakePoster)
  self:Fill()
end

-- One picture with the newest maps below each other, to show to others.
function MyMaps:MakePoster()
  if self.is_busy then
    return
  end
  self.is_busy = true
  local ids = CS.LocalMaps.All()
  local pictures, wanted = {}, math.min(#ids, MOST_ON_POSTER)
  local function finish(title)
    self.is_busy = false
    Events.fire("ui", Bridge.MapCaptureAllUgcMap(title, unpack(pictures, 1, MOST_ON_POSTER)) and "ScreenCapture_Success" or "ScreenCapture_Fail")
  end
  local function take(i)
    if i > wanted then
      Bridge.CaptureTextImage("poster", finish, WIDTH, TITLE, Utils.GetLangWords("Maps by {0}", Online.name()))
      return
    end
    Bridge.MapCaptureAsyncGetSpriteMapTmp(ids[i - 1], function(picture)
      pictures[#pictures + 1] = picture
      take(i + 1)
    end, WIDTH, HEIGHT)
  end
  take(1)
end

function MyMaps:Fill()
  local content = self:Get("Sheet/List/Viewport/Content").transform
  for i = content.childCount - 1, 0, -1 do
    EngineApi.Object.DestroyImmediate(content:GetChild(i).gameObject)
  end
  local ids = CS.LocalMaps.All()
  for i = 0, #ids - 1 do
    CS.UIResourcesLoader.ins:LoadLuaComponent("UIMapCard", true, content, false):Show(ids[i], function() self:Fill() end)
  end
  self:Get("Sheet/None"):SetActive(#ids == 0)
  self:Get("Sheet/Poster"):SetActive(#ids > 0)
end

function MyMaps:Back()
  self:Close()
end

function MyMaps:OnDestroy()
  Bridge.MapCaptureClearAllTask()
end
