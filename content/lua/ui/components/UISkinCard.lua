local Card = Component "UISkinCard"

function Card:Show(item, is_worn, on_pressed)
  self.id = item.id
  self:Get("Picture", EngineApi.UI.RawImage).texture = CS.UIResourcesLoader.ins:LoadTexture("Skins", "Skins/" .. item.name, ".png")
  self.toggle = self:Get("", EngineApi.UI.Toggle)
  self.toggle.isOn = is_worn
  CS.UILuaHelper.ToggleOnValueChanged(self.toggle, function()
    if not self.is_told then
      on_pressed(item)
    end
  end)
end

-- What is worn has changed; nobody pressed.
function Card:Tell(is_worn)
  self.is_told = true
  self.toggle.isOn = is_worn
  self.is_told = false
end
