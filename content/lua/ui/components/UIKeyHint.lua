require "ui.key_caps"

local Hint = Component "UIKeyHint"

function Hint:Show(action_name, ...)
  self:SetTranslatedText("ActionName", action_name)
  for _, binding in ipairs { ... } do
    AddKeyCaps(self:Get("Keys").transform, binding)
  end
end
