local Row = Component "UIKeyRow"

-- Also called when a key has changed. The row keeps its buttons, so that the keyboard focus stays.
function Row:Show(binding, action)
  self:SetTranslatedText("About", binding.ActionName)
  self.choices = self.choices or {}
  for slot = 0, #binding.Keys - 1 do
    self.choices[slot] = self.choices[slot] or self:AddPart("Keys", "UIKeyButton")
    self.choices[slot]:Show(binding, action, slot)
  end
end
