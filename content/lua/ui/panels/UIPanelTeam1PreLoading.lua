-- Gives everybody a moment to see whom they will meet, then asks for the first level. It leaves when that stands.
local Before = Panel "UIPanelTeam1PreLoading"

local Bridge = CS.LuaCodeBridge

local SECONDS = 3

-- Until somebody is missing: mostly nobody is, and what is said then would only flash.
local PATIENCE = 0.5

local leave = Before.Close

-- The host says so when the level is on its way: until then the stage would be empty.
function Before:Close()
end

function Before:Open()
  self:Say("Title", Bridge.GetMode().Name)
  self:Listen("Battle", "LEVEL_ARRIVED", leave)
  self:Count(SECONDS)
end

function Before:Count(left)
  if left > 0 then
    self:SetText("Info", Utils.GetLangWords("Starts in {0}", left))
    self:After(1, function() self:Count(left - 1) end)
    return
  end
  self:After(PATIENCE, function() self:Say("Info", "Waiting for everybody…") end)
  -- Each of them answers only in its own modes.
  Bridge.GameMgrTeam1PreLoadingDone()
  Bridge.GameMgrTeam2V2PreLoadingDone()
  Bridge.GameMgrParkourPreLoadingDone()
  Bridge.GameMgrMeleePKPreLoadingDone()
end
