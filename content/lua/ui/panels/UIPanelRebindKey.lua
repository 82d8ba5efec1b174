local RebindKey = Panel "UIPanelRebindKey"

function RebindKey:Open(action_name, action, slot)
  self:SetTranslatedText("Window/ActionName", action_name)
  local catcher = self:Get("", CS.KeyCatcher)
  catcher.action, catcher.slot = action, slot
  self:Listen("Settings", "KEYS_CHANGED", self.Close)
end

function RebindKey:Back()
  self:Close()
end
