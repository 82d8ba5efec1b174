local Row = Component "UIKeyRow"

function Row:Show(binding)
  self:Say("About", binding.About)
  local keys = binding.Keys
  for i = 0, #keys - 1 do
    local cap = CS.UIResourcesLoader.ins:LoadLuaComponent("UIKeyCap", true, self:Get("Keys").transform, false)
    cap:Say("Name", CS.KeyNames.Of(keys[i]))
  end
end
