local Choice = Component "UIKeyChoice"

function Choice:Show(binding, action, place)
  local key = binding.Keys[place]
  self:Say("Name", CS.KeyNames.Of(key))
  if CS.KeyMap.IsShared(key) then
    self:Get("", EngineApi.UI.Image).color = EngineApi.Color.New(1, 0.42, 0.5, 1)
  end
  self:OnClick("", function()
    Panels.Open("UIPanelKey", Layer.Top, binding.About, action, place)
  end)
end
