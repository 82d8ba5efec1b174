local Controls = Panel "UIPanelTouchControls"

function Controls:Awake()
  self:OnClick("Window/Exit", self.Back)
  self:OnClick("Window/Save", self.Back)
end

function Controls:Back()
  self:Close()
end
