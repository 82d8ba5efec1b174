local Controls = Panel "UIPanelTouchControls"

function Controls:Awake()
  self:OnClick("Window/Exit", self.Back)
  self:OnClick("Window/Save", self.Back)
  local uses_arrows = EngineApi.Preferences.GetInt("OperationSetting") == 1
  self:Get("Strip/Move/Knob"):SetActive(not uses_arrows)
  self:Get("Strip/Move/Arrows"):SetActive(uses_arrows)
end

function Controls:Back()
  self:Close()
end
