local Home = Panel "UIPanelHome"

local HINT_TIME = 20

-- Enables the operator's news.
CS.DevConfig.IsRuntimeLite = false

function Home:Awake()
  self:OnClick("Corner/Settings", function() Events.fire("UI", "Show", "UIPanelSettings2", Layer.Menu) end)
  self:OnClick("Clothes/Open", function() Panels.Open("UIPanelWardrobe", Layer.Screen) end)
  self:OnClick("People/Open", function() Panels.Open("UIPanelFriends", Layer.Screen) end)
  self:OnClick("Maps/Open", function() Events.fire("Misc", "GAME_LOGIN_MAP_EDITOR_ENTER") end)
  self:OnClick("Lesson/Open", Tutorial.Start)
  self:ShowKeys()
  self:Listen("Settings", "KEYS", self.ShowKeys)
  self:After(HINT_TIME, function() self:Get("Keys", CS.Entrance):Leave() end)
end

-- Players who use the on-screen sticks don't need the list of keys.
function Home:ShowKeys()
  self:Empty("Keys")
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
  self:AddPart("Keys", "UIKeyHint"):Show(...)
end
