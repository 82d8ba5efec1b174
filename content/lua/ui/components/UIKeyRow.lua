local Row = Component "UIKeyRow"

function Row:Show(binding, action)
  self:Say("About", binding.About)
  for place = 0, #binding.Keys - 1 do
    CS.UIResourcesLoader.ins:LoadLuaComponent("UIKeyChoice", true, self:Get("Keys").transform, false):Show(binding, action, place)
  end
end
