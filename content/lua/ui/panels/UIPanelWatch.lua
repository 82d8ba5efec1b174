local Watch = Panel "UIPanelWatch"

function Watch:Awake()
  self:OnClick("Bar/Next", function() CS.LuaCodeBridge._BtnChangeCameraFollowPlayer() end)
  self:Listen("Team1WatchBattle", "SetTxtCameraStatus", self.ShowStatus)
end

function Watch:ShowStatus(text)
  self:SetText("Bar/Next/Label", "👁 " .. Utils.GetLangWords(text))
end
