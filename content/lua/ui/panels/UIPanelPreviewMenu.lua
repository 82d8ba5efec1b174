local PreviewMenu = Panel "UIPanelPreviewMenu"

function PreviewMenu:Awake()
  self.menu = self:Get("", CS.UIPanelPreviewMenu)
  self:OnClick("btn_edit", self.Back)
  self:OnClick("btn_done", function() self.menu:OnClickDone() end)
  CS.UIPanelMapInfoParkour.ins:Reset()
end

function PreviewMenu:Back()
  Events.fire("Game", "LEAVE_MATCH")
end
