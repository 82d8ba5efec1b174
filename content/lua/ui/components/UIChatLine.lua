local Line = Component "UIChatLine"

function Line:Show(line)
  self:SetText("Name", line.name)
  self:SetText("Text", line.text)
end
