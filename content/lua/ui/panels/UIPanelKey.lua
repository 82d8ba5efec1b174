local Key = Panel "UIPanelKey"

function Key:Open(about, action, slot)
  self:SetTranslatedText("Window/About", about)
  local catcher = self:Get("", CS.KeyCatcher)
  catcher.action, catcher.slot = action, slot
  self:Listen("Settings", "KEYS", self.Close)
end

function Key:Back()
  self:Close()
end
