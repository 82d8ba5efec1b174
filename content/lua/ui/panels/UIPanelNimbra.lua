local cjson = require "cjson"

-- The buttons in the town that open the panels of the plug-in.
local Nimbra = Panel "UIPanelNimbra"

local Bridge = CS.LuaCodeBridge

local Preferences = EngineApi.Preferences

-- Between the centres of two buttons.
local BUTTON_DISTANCE = 84

-- Plug-ins may give panels names of any length; longer ones aren't shown.
local MAX_NAME_LENGTH = 60

-- With these values, the red dot appears again at each start; with others, only until the player has opened the panel.
local PERMANENT_DOT = { ["1"] = true, ["True"] = true }

-- The values that hide the red dot.
local NO_DOT = { [""] = true, ["0"] = true, ["False"] = true }

-- The key of the setting that stores which value the player has seen. The panel's name follows.
local SEEN_KEY_PREFIX = "seen_of_"

function Nimbra:Awake()
  self:Clear()
  self:Listen("ui", "UpdateNimbraIcon", self.AddPanel)
  self:Listen("ui", "NimbraHasEnded", self.Clear)
  self:Listen("ui", "UpdateNimbraRedPoint", self.SetRedDot)
  self:Listen("Scene", "LOADED", self.Refresh)
  self:Listen("ui", "AdShow", self.ShowAdvert)
  self:Listen("SDK", "AD_SHOW_FINISH", function() self:EndAdvert(true) end)
  self:Listen("SDK", "ADVIDEO_SHOW_FAIL", function() self:EndAdvert(false) end)
  -- If the player has watched the advert, AD_SHOW_FINISH follows a moment later.
  self:Listen("SDK", "ADVIDEO_CLOSE", function()
    local closed = self.advert
    self:After(1.5, function()
      if self.advert == closed then
        self:EndAdvert(false)
      end
    end)
  end)
  Bridge.CallNimbraShowIcon()
  Bridge.CallNimbraShowRedPoint()
end

-- Adds a button for a panel of the plug-in.
function Nimbra:AddPanel(panel)
  if panel ~= "" and not self.buttons[panel] then
    self:CreateButton(panel)
    if self.dots[panel] then
      self:SetRedDot(panel, self.dots[panel])
    end
    self:Refresh()
  end
end

-- The value may arrive before its panel. Until then, the newest button shows it, unless that would hide the button's own red dot.
function Nimbra:SetRedDot(panel, value)
  self.dots[panel] = value
  local button = self.buttons[panel] or not (NO_DOT[value] and self.dots[self.newest_panel]) and self.buttons[self.newest_panel]
  if button then
    self.button_dots[button] = value
    button:Find("New").gameObject:SetActive(not NO_DOT[value] and value ~= Preferences.GetString(SEEN_KEY_PREFIX .. panel, ""))
  end
end

function Nimbra:CreateButton(panel)
  local template = self:Get "Corner"
  local button = EngineApi.Object.Instantiate(template, self.transform, false).transform
  button.anchoredPosition = template.transform.anchoredPosition - EngineApi.Vector2.New(BUTTON_DISTANCE * self.button_count, 0)
  if #panel <= MAX_NAME_LENGTH then
    CS.LocalizedText.Show(button:Find("Word").gameObject, panel)
  end
  button:Find("Open"):GetComponent(EngineApi.UI.Button).onClick:AddListener(function()
    button:Find("New").gameObject:SetActive(false)
    if not PERMANENT_DOT[self.button_dots[button]] then
      Preferences.SetString(SEEN_KEY_PREFIX .. panel, self.button_dots[button] or "")
    end
    Bridge.CallNimbraOpenPanel(panel)
  end)
  self.buttons[panel], self.newest_panel, self.button_count = button, panel, self.button_count + 1
end

function Nimbra:Clear()
  for _, button in pairs(self.buttons or {}) do
    EngineApi.Object.Destroy(button.gameObject)
  end
  -- The values of the red dots: by panel in dots, by the button that shows them in button_dots.
  self.buttons, self.button_dots, self.dots, self.newest_panel, self.button_count = {}, {}, {}, nil, 0
end

-- The buttons are only shown in the town.
function Nimbra:Refresh()
  for _, button in pairs(self.buttons) do
    button.gameObject:SetActive(Dialogs.is_in_hub())
  end
end

-- Plays an advert for the plug-in, which is notified at the end whether the player has watched it. Usually none is available.
function Nimbra:ShowAdvert(content)
  self.advert = { content = content or "" }
  if Bridge.VideoADHasCached() then
    Bridge.ShowRewardAd()
  else
    self:After(0.1, function() self:EndAdvert(false) end)
  end
end

function Nimbra:EndAdvert(watched)
  local advert = self.advert
  if advert then
    -- Cleared first, since the plug-in may request the next one at once.
    self.advert = nil
    Bridge.CallNimbraAdFinish(cjson.encode { content = advert.content, watched = watched })
  end
end
