-- Shows players who are out whom the camera follows, and lets them choose.
local Watch = Panel "UIPanelWatch"

Watch.watched_name = ""

function Watch:Awake()
  self:OnClick("Bar/Next", function() CS.LuaCodeBridge._BtnChangeCameraFollowPlayer() end)
  self:Listen("Team1WatchBattle", "SetTxtCameraStatus", self.ShowWatched)
  self:Listen("Game", "LANGUAGE", function() self:ShowWatched(self.watched_name) end)
end

function Watch:ShowWatched(name)
  self.watched_name = name
  self:SetText("Bar/Next/Label", "👁 " .. Translate(name))
end
