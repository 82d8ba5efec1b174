-- The mode menu. Fires ("Game", "START_MATCH", mode, level): the id of a mode in tables/modes.lua, and the number of a level, 0 for any.
-- A race without rivals is ("Game", "START_TIME_TRIAL", level).
require "tables.modes"

local Menu = Panel "UIPanelModes"

local CARD_DELAY = 0.05

local Preferences, NavigationMode = EngineApi.Preferences, EngineApi.UI.Navigation.Mode

function Menu:Awake()
  self:OnClick("Left/Back", self.Back)
  self:OnClick("Middle/Go", self.StartMatch)
  self:OnClick("Friends/Invite", function() Panels.open("UIPanelFriends", Layer.Screen, nil, self.mode.id, self.level) end)
  self:Listen("Room", "ENTER", self.Close)
  -- Each press adds a rival; after the maximum it begins again with one.
  self:OnClick("Right/Rivals", function() self:SetRivals(self.rivals < self.max_rivals and self.rivals + 1 or 1) end)
  self:OnClick("Alone/Run", function()
    self:Close(function() Events.fire("Game", "START_TIME_TRIAL", self.level) end)
  end)
  local group = self:Get("Modes", EngineApi.UI.ToggleGroup)
  local first
  for _, mode in ipairs(Modes) do
    if #mode.levels > 0 then
      local card = self:AddCard("UIModeCard", "Modes")
      card:Show(mode, group, function(chosen) self:SelectMode(chosen) end)
      first = first or card
    end
  end
  first.toggle.isOn = true
end

function Menu:SetRivals(number)
  Preferences.SetInt("rivals", number)
  self:ShowRivals()
end

function Menu:ShowRivals()
  local number = math.max(1, math.min(Preferences.GetInt("rivals", 3), self.max_rivals))
  self.rivals = number
  self:Get("Right/Rivals"):SetActive(self.max_rivals > 1)
  self:SetText("Right/Rivals/Label", Translate(number == 1 and "1 rival" or "{0} rivals", number))
end

-- The cards appear one after another.
function Menu:AddCard(name, row)
  local card = self:AddPart(row, name)
  card:Get("", CS.EntranceAnimation).delay = (self:Get(row).transform.childCount - 1) * CARD_DELAY
  return card
end

function Menu:SelectMode(mode)
  self.mode, self.level = mode, 0
  self.max_rivals = mode.max_rivals
  -- Races can also be run without rivals.
  self:Get("Alone"):SetActive(mode.is_race)
  self:SetTranslatedText("Alone/Run/Label", "⏱ Alone")
  self:ShowRivals()
  if self.levels == mode.levels then
    return
  end
  self.levels = mode.levels
  local row = self:Get("Levels/Row")
  self:DestroyChildren("Levels/Row")
  local group = row:GetComponent(EngineApi.UI.ToggleGroup)
  -- A match on a chosen level is against bots. With a single level there is no choice, so the match is open to other players.
  local is_single = #mode.levels == 1
  for i = is_single and 1 or 0, #mode.levels do
    local card = self:AddCard("UILevelCard", "Levels/Row")
    card:Show(mode.levels[i] or 0, group, is_single or i == 0, function(number)
      self.level = is_single and 0 or number
    end)
    -- From a card at the side, the down key would otherwise lead to other buttons.
    local toggle = card:Get("", EngineApi.UI.Toggle)
    local navigation = toggle.navigation
    navigation.mode, navigation.selectOnDown = NavigationMode.Automatic + NavigationMode.Explicit, self:Get("Middle/Go", EngineApi.UI.Button)
    toggle.navigation = navigation
  end
  -- If the cards don't fit, the list is scrolled to the first.
  EngineApi.UI.LayoutRebuilder.ForceRebuildLayoutImmediate(row.transform)
  local scroll_view = self:Get("Levels", EngineApi.UI.ScrollRect)
  if row.transform.rect.width > scroll_view.transform.rect.width then
    scroll_view.horizontalNormalizedPosition = 0
  end
end

function Menu:StartMatch()
  self:Close(function()
    Events.fire("Game", "START_MATCH", self.mode.id, self.level)
  end)
end

function Menu:Back()
  self:Close(function()
    Events.fire("Game", "MODE_MENU_CLOSED")
  end)
end
