local Card = Component "UIModeCard"

function Card:Show(mode, group, on_chosen)
  local _, color = EngineApi.ColorUtility.TryParseHtmlString(mode.color, nil)
  self:SetTranslatedText("Name", mode.name)
  self:SetTranslatedText("About", mode.about)
  self:SetText("Badge/Icon", mode.icon)
  self:Get("Badge", EngineApi.UI.Image).color = color
  self:Get("Ring", EngineApi.UI.Image).color = color
  local photo = self:Get("Picture/Photo", EngineApi.UI.RawImage)
  photo.texture = CS.UIResourcesLoader.ins:LoadTexture("Levels", "Levels/" .. mode.picture, ".jpg")
  -- The card is narrower than the level's image.
  photo.uvRect = EngineApi.Rect.New(0.12, 0, 0.76, 1)
  self.toggle = self:Get("", EngineApi.UI.Toggle)
  self.toggle.group = group
  CS.UILuaHelper.ToggleOnValueChanged(self.toggle, function(is_on)
    if is_on then
      on_chosen(mode)
    end
  end)
end
