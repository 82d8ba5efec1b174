local Hint = Component "UIKeyHint"

-- Each binding gives its first key.
function Hint:Show(about, ...)
  self:Say("About", about)
  for _, binding in ipairs { ... } do
    local cap = CS.UIResourcesLoader.ins:LoadLuaComponent("UIKeyCap", true, self:Get("Keys").transform, false)
    cap:Say("Name", CS.KeyNames.Of(binding.Keys[0]))
  end
end
