local Row = Component "UIKeyRow"

-- Also called when a key has changed. The row keeps its buttons, so that the keyboard focus stays.
function Row:Show(binding, action)
  self:SetTranslatedText("About", binding.About)
  self.choices = self.choices or {}
  for place = 0, #binding.Keys - 1 do
    self.choices[place] = self.choices[place] or self:AddPart("Keys", "UIKeyChoice")
    self.choices[place]:Show(binding, action, place)
  end
end
