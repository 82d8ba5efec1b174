-- Tells players who are out which player the camera follows, and lets them choose another one.
local Watch = Panel "UIPanelWatch"

Watch.camera_label = ""

function Watch:Awake()
  self:OnClick("Bar/Next", function() CS.LuaCodeBridge._BtnChangeCameraFollowPlayer() end)
  self:Listen("Team1WatchBattle", "SetTxtCameraStatus", self.ShowLabel)
  self:Listen("Game", "LANGUAGE", function() self:ShowLabel(self.camera_label) end)
end

function Watch:ShowLabel(label)
  self.camera_label = label
  self:SetText("Bar/Next/Label", "👁 " .. Translate(label))
end
