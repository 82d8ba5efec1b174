local cjson = require "cjson"

local Door = Panel "UIPanelNimbra"

local Bridge = CS.LuaCodeBridge

local Preferences = EngineApi.Preferences

-- The distance between two buttons.
local STEP = 84

-- Plug-ins may give panels names of any length; longer ones aren't shown.
local LONGEST_NAME = 60

-- With these values a red dot appears at each start; with any other, until the player has opened the panel.
local ALWAYS, SEEN = { ["1"] = true, ["True"] = true }, "seen_of_"

-- The values for "nothing new".
local NOTHING = { [""] = true, ["0"] = true, ["False"] = true }

function Door:Awake()
  self:Clear()
  self:Listen("ui", "UpdateNimbraIcon", self.Offer)
  self:Listen("ui", "NimbraHasEnded", self.Clear)
  self:Listen("ui", "UpdateNimbraRedPoint", self.Mark)
  self:Listen("Scene", "LOADED", self.Refresh)
  self:Listen("ui", "AdShow", self.ShowAdvert)
  self:Listen("SDK", "AD_SHOW_FINISH", function() self:EndAdvert(true) end)
  self:Listen("SDK", "ADVIDEO_SHOW_FAIL", function() self:EndAdvert(false) end)
  -- The reward event follows a moment later.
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
function Door:Offer(panel)
  if panel ~= "" and not self.keys[panel] then
    self:AddKey(panel)
    if self.dots[panel] then
      self:Mark(panel, self.dots[panel])
    end
    self:Refresh()
  end
end

-- A red dot may arrive before its panel. Until then it is shown on the newest button, but doesn't remove a dot there.
function Door:Mark(module, value)
  self.dots[module] = value
  local key = self.keys[module] or not (NOTHING[value] and self.dots[self.newest]) and self.keys[self.newest]
  if key then
    self.marks[key] = value
    key:Find("New").gameObject:SetActive(not NOTHING[value] and value ~= Preferences.GetString(SEEN .. module, ""))
  end
end

function Door:AddKey(panel)
  local first = self:Get "Corner"
  local key = EngineApi.Object.Instantiate(first, self.transform, false).transform
  key.anchoredPosition = first.transform.anchoredPosition - EngineApi.Vector2.New(STEP * self.count, 0)
  if #panel <= LONGEST_NAME then
    CS.Words.Show(key:Find("Word").gameObject, panel)
  end
  key:Find("Open"):GetComponent(EngineApi.UI.Button).onClick:AddListener(function()
    key:Find("New").gameObject:SetActive(false)
    if not ALWAYS[self.marks[key]] then
      Preferences.SetString(SEEN .. panel, self.marks[key] or "")
    end
    Bridge.CallNimbraOpenPanel(panel)
  end)
  self.keys[panel], self.newest, self.count = key, panel, self.count + 1
end

function Door:Clear()
  for _, key in pairs(self.keys or {}) do
    EngineApi.Object.Destroy(key.gameObject)
  end
  self.keys, self.marks, self.dots, self.newest, self.count = {}, {}, {}, nil, 0
end

-- The buttons are only shown in the town.
function Door:Refresh()
  for _, key in pairs(self.keys) do
    key.gameObject:SetActive(Dialogs.is_in_hub())
  end
end

-- The plug-in wants to show an advert, and is told whether it was watched. Mostly there is none.
function Door:ShowAdvert(content)
  self.advert = { content = content or "" }
  if Bridge.VideoADHasCached() then
    Bridge.ShowRewardAd()
  else
    self:After(0.1, function() self:EndAdvert(false) end)
  end
end

function Door:EndAdvert(watched)
  local advert = self.advert
  if advert then
    -- Cleared first, since the plug-in may ask for the next one at once.
    self.advert = nil
    Bridge.CallNimbraAdFinish(cjson.encode { content = advert.content, watched = watched })
  end
end
