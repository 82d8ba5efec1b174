local Line = Component "UIChatLine"

function Line:Show(message)
  self:SetText("Name", message.name)
  self:SetText("Text", message.text)
end
