local Card = Component "UILevelCard"

-- number: 0 for a random level.
function Card:Show(number, group, is_chosen, on_chosen)
  local level = Levels[number]
  self:SetTranslatedText("Name", level and level.name or "Surprise me")
  self:Get("Icon"):SetActive(not level)
  local photo = self:Get("Picture/Photo", EngineApi.UI.RawImage)
  photo.gameObject:SetActive(level ~= nil)
  if level then
    photo.texture = CS.UIResourcesLoader.ins:LoadTexture("Levels", "Levels/" .. level.scene, ".jpg")
  end
  local toggle = self:Get("", EngineApi.UI.Toggle)
  toggle.group = group
  toggle.isOn = is_chosen
  CS.UILuaHelper.ToggleOnValueChanged(toggle, function(is_on)
    if is_on then
      on_chosen(number)
    end
  end)
end
