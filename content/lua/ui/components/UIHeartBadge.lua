local Badge = Component "UIHeartBadge"

-- The opacity of an eliminated player's portrait. The texts beside it stay opaque, so that they can be read.
local ELIMINATED_ALPHA = 0.3

function Badge:Show(player, color)
  self:SetText("Player/Name", player.role_name)
  self:Get("Player/Face", EngineApi.UI.Image).color = color
  self:SetHearts(player.heart)
end

function Badge:SetHearts(hearts)
  if self.hearts and hearts < self.hearts then
    CS.UISounds.Play("ui_pop")
  end
  self.hearts = hearts
  self:SetText("Player/Hearts", hearts > 0 and ("♥"):rep(hearts) or "💀")
  self:Get("Player/Face", EngineApi.CanvasGroup).alpha = hearts > 0 and 1 or ELIMINATED_ALPHA
end
