local Row = Component "UIKeyRow"

-- Also called when a key has changed. The row keeps its buttons, so that the keyboard focus stays.
function Row:Show(binding, action)
  self:SetTranslatedText("ActionName", binding.ActionName)
  self.buttons = self.buttons or {}
  for slot = 0, #binding.Keys - 1 do
    self.buttons[slot] = self.buttons[slot] or self:AddPart("Keys", "UIKeyButton")
    self.buttons[slot]:Show(binding, action, slot)
  end
end
