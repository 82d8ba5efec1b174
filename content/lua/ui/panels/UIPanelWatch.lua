local Watch = Panel "UIPanelWatch"

-- What the match calls the view that goes from one to the next by itself.
local BY_ITSELF = "自由"

function Watch:Awake()
  self:OnClick("Bar/Next", function() CS.LuaCodeBridge._BtnChangeCameraFollowPlayer() end)
  self:Listen("Team1WatchBattle", "SetTxtCameraStatus", self.ShowStatus)
end

function Watch:ShowStatus(text)
  self:SetText("Bar/Next/Label", text == BY_ITSELF and "👁 Everybody" or "👁 " .. text)
end
