local Card = Component "UISkinCard"

-- A tall card shows the middle of the image.
function Card:Show(item, is_worn, on_pressed, is_tall)
  self.id, self.item = item.id, item
  if is_tall then
    self:Get("Picture", EngineApi.UI.RawImage).uvRect = EngineApi.Rect.New(0.245, 0, 0.44, 1)
  end
  self.toggle = self:Get("", EngineApi.UI.Toggle)
  self.toggle.isOn = is_worn
  CS.UILuaHelper.ToggleOnValueChanged(self.toggle, function()
    if not self.is_updating then
      on_pressed(item)
    end
  end)
end

-- Updates the toggle without calling on_pressed: choosing one skin can take off others.
function Card:SetWorn(is_worn)
  self.is_updating = true
  self.toggle.isOn = is_worn
  self.is_updating = false
end

-- Shows the item on a fighter of this color.
function Card:UpdatePicture(color_id, picture_renderer)
  picture_renderer:Show(self:Get("Picture", EngineApi.UI.RawImage), self.item, color_id)
end
