local Dot = Component "UIColorDot"

function Dot:Show(color, group, is_on, on_chosen)
  self:Get("Fill", EngineApi.UI.Image).color = color
  local toggle = self:Get("", EngineApi.UI.Toggle)
  toggle.isOn = is_on
  toggle.group = group
  CS.UILuaHelper.ToggleOnValueChanged(toggle, function(chosen)
    if chosen then
      on_chosen()
    end
  end)
end
