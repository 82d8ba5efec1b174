local Row = Component "UIRuleRow"

-- rule: see UIPanelBattleLobbyJoinOrCreateRoom. changed() is called when the host has chosen another value.
function Row:Show(rule, changed)
  self.rule = rule
  self:SetTranslatedText("Name", rule.name)
  self:OnClick("Value", function()
    self:Choose(self.index % #rule.values + 1)
    changed()
  end)
  self:Listen("Game", "LANGUAGE", function() self:Choose(self.index) end)
  self:Choose(rule.default_index or 1)
end

function Row:Choose(index)
  self.index = index
  local value = self.rule.values[index]
  self:SetText("Value/Label", Translate(value.text, value.count))
end

function Row:GetValue()
  return self.rule.values[self.index].value
end

-- Shows what the host has chosen; a value that isn't offered here changes nothing.
function Row:SetValue(value)
  for index, option in ipairs(self.rule.values) do
    if option.value == value then
      self:Choose(index)
    end
  end
end

function Row:SetEditable(is_editable)
  self:Get("Value", EngineApi.UI.Button).interactable = is_editable
end
