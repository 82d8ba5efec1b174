-- Gives everybody a moment to see whom they will meet, then asks for the first level. It leaves when that stands.
local Before = Panel "UIPanelTeam1PreLoading"

local Bridge = CS.LuaCodeBridge

local SECONDS = 3

function Before:Open()
  self:Say("Title", Bridge.GetMode().Name)
  self:Listen("Battle", "LEVEL_ARRIVED", self.Close)
  self:Count(SECONDS)
end

function Before:Count(left)
  if left > 0 then
    self:SetText("Info", Utils.GetLangWords("It begins in {0}", left))
    self:After(1, function() self:Count(left - 1) end)
    return
  end
  self:Say("Info", "Waiting for everybody…")
  -- Each of them answers only in its own modes.
  Bridge.GameMgrTeam1PreLoadingDone()
  Bridge.GameMgrTeam2V2PreLoadingDone()
  Bridge.GameMgrParkourPreLoadingDone()
  Bridge.GameMgrMeleePKPreLoadingDone()
end
