local KeyButton = Component "UIKeyButton"

-- A shared key has more than one action.
local NORMAL_COLOR, SHARED_COLOR = EngineApi.Color.New(1, 0.97, 0.93, 1), EngineApi.Color.New(1, 0.42, 0.5, 1)

function KeyButton:Awake()
  self:OnClick("", function() Panels.open("UIPanelRebindKey", Layer.Top, self.action_name, self.action, self.slot) end)
end

function KeyButton:Show(binding, action, slot)
  self.action_name, self.action, self.slot = binding.ActionName, action, slot
  local key = binding.Keys[slot]
  self:SetTranslatedText("Name", CS.KeyNames.Of(key))
  self:Get("", EngineApi.UI.Image).color = CS.KeyMap.IsShared(key) and SHARED_COLOR or NORMAL_COLOR
end
