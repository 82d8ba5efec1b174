require "ui.key_caps"

local Hint = Component "UIKeyHint"

function Hint:Show(about, ...)
  self:SetTranslatedText("About", about)
  for _, binding in ipairs { ... } do
    AddKeyCaps(self:Get("Keys").transform, binding)
  end
end
