local Choice = Component "UIKeyChoice"

local USUAL, SHARED = EngineApi.Color.New(1, 0.97, 0.93, 1), EngineApi.Color.New(1, 0.42, 0.5, 1)

function Choice:Awake()
  self:OnClick("", function() Panels.Open("UIPanelKey", Layer.Top, self.about, self.action, self.place) end)
end

function Choice:Show(binding, action, place)
  self.about, self.action, self.place = binding.About, action, place
  local key = binding.Keys[place]
  self:SetTranslatedText("Name", CS.KeyNames.Of(key))
  self:Get("", EngineApi.UI.Image).color = CS.KeyMap.IsShared(key) and SHARED or USUAL
end
