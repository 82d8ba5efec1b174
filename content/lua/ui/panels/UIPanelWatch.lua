local Watch = Panel "UIPanelWatch"

Watch.status = ""

function Watch:Awake()
  self:OnClick("Bar/Next", function() CS.LuaCodeBridge._BtnChangeCameraFollowPlayer() end)
  self:Listen("Team1WatchBattle", "SetTxtCameraStatus", self.ShowStatus)
  self:Listen("Game", "LANGUAGE", function() self:ShowStatus(self.status) end)
end

function Watch:ShowStatus(text)
  self.status = text
  self:SetText("Bar/Next/Label", "👁 " .. Translate(text))
end
