local Controls = Panel "UIPanelControls"

function Controls:Awake()
  self:OnClick("Sheet/Exit", self.Back)
  self:OnClick("Sheet/Save", self.Back)
end

function Controls:Back()
  self:Close()
end
