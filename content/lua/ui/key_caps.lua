-- Shows the keys of an action (CS.KeyMap.All) as they look on the keyboard and the mouse.
function AddKeyCaps(parent, binding)
  local keys = binding.Main
  for i = 0, #keys - 1 do
    local cap = CS.UIResourcesLoader.ins:LoadLuaComponent("UIKeyCap", true, parent, false)
    cap:SetTranslatedText("Name", CS.KeyNames.Of(keys[i]))
  end
end
