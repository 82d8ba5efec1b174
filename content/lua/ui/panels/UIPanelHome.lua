local Home = Panel "UIPanelHome"

local HINT_TIME = 20

-- The operator's news run here.
CS.DevConfig.IsRuntimeLite = false

function Home:Awake()
  self:OnClick("Corner/Settings", function() Events.fire("UI", "Show", "UIPanelSettings2", Layer.Menu) end)
  self:OnClick("Clothes/Open", function() Panels.Open("UIPanelWardrobe", Layer.Screen) end)
  self:OnClick("People/Open", function() Panels.Open("UIPanelFriends", Layer.Screen) end)
  self:OnClick("Maps/Open", function() Events.fire("Misc", "GAME_LOGIN_MAP_EDITOR_ENTER") end)
  self:OnClick("Lesson/Open", Lesson.Begin)
  self:ShowKeys()
  self:Listen("Settings", "KEYS", self.ShowKeys)
  self:After(HINT_TIME, function() self:Get("Keys", CS.Entrance):Leave() end)
end

-- Whoever plays with the sticks on the screen needs none.
function Home:ShowKeys()
  local row = self:Get("Keys").transform
  for i = row.childCount - 1, 0, -1 do
    EngineApi.Object.DestroyImmediate(row:GetChild(i).gameObject)
  end
  if EngineApi.Preferences.GetInt("ShowTouchControls") == 1 then
    return
  end
  local all = CS.KeyMap.All
  self:AddHint("walk", all[0], all[1])
  self:AddHint("jump", all[2])
  self:AddHint("punch", all[4])
  self:AddHint("throw", all[5])
  self:AddHint("shield", all[6])
end

function Home:AddHint(...)
  CS.UIResourcesLoader.ins:LoadLuaComponent("UIKeyHint", true, self:Get("Keys").transform, false):Show(...)
end
