local Home = Panel "UIPanelHome"

local HINT_DURATION = 20

-- Enables the operator's news.
CS.DevConfig.IsRuntimeLite = false

function Home:Awake()
  self:OnClick("Corner/Settings", function() Panels.open("UIPanelSettings2", Layer.Menu) end)
  self:OnClick("Wardrobe/Open", function() Panels.open("UIPanelWardrobe", Layer.Screen) end)
  self:OnClick("Friends/Open", function() Panels.open("UIPanelFriends", Layer.Screen) end)
  self:OnClick("Workshop/Open", function() Events.fire("Misc", "GAME_LOGIN_MAP_EDITOR_ENTER") end)
  self:OnClick("Tutorial/Open", Tutorial.start)
  self:ShowKeyHints()
  self:Listen("Settings", "KEYS_CHANGED", self.ShowKeyHints)
  self:After(HINT_DURATION, function() self:Get("Keys", CS.EntranceAnimation):PlayExit() end)
end

-- Players who use the touch controls don't need the list of keys.
function Home:ShowKeyHints()
  self:DestroyChildren("Keys")
  if EngineApi.Preferences.GetInt("ShowTouchControls") == 1 then
    return
  end
  local bindings = CS.KeyMap.All
  self:AddHint("walk", bindings[0], bindings[1])
  self:AddHint("jump", bindings[2])
  self:AddHint("punch", bindings[4])
  self:AddHint("throw", bindings[5])
  self:AddHint("shield", bindings[6])
end

function Home:AddHint(...)
  self:AddPart("Keys", "UIKeyHint"):Show(...)
end
