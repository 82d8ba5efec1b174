local Badge = Component "UIHeartBadge"

-- The opacity of the portrait of players who are out, so that their hearts stay readable.
local PALE = 0.3

function Badge:Show(player, colour)
  self:SetText("Player/Name", player.role_name)
  self:Get("Player/Face", EngineApi.UI.Image).color = colour
  self:SetHearts(player.heart)
end

function Badge:SetHearts(hearts)
  if self.hearts and hearts < self.hearts then
    CS.UISounds.Play("ui_pop")
  end
  self.hearts = hearts
  self:SetText("Player/Hearts", hearts > 0 and ("♥"):rep(hearts) or "💀")
  self:Get("Player/Face", EngineApi.CanvasGroup).alpha = hearts > 0 and 1 or PALE
end
