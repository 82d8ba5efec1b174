-- Introduces the players for a moment, then asks for the first level. It closes when that is loaded.
local Before = Panel "UIPanelTeam1PreLoading"

local Bridge = CS.LuaCodeBridge

local SECONDS = 3

-- Seconds before the panel says that somebody is missing: mostly nobody is, and the text would only flash up.
local PATIENCE = 0.5

local leave = Before.Close

-- The host would close the panel when the level begins to load, and the stage would be empty until it is there.
function Before:Close()
end

function Before:Open()
  self:SetTranslatedText("Title", Bridge.GetMode().Name)
  self:Listen("Battle", "LEVEL_ARRIVED", leave)
  self:Count(SECONDS)
end

function Before:Count(left)
  if left > 0 then
    self:SetText("Info", Utils.GetLangWords("Starts in {0}", left))
    self:After(1, function() self:Count(left - 1) end)
    return
  end
  self:After(PATIENCE, function() self:SetTranslatedText("Info", "Waiting for everybody…") end)
  -- Each function only does something in its own modes.
  Bridge.GameMgrTeam1PreLoadingDone()
  Bridge.GameMgrTeam2V2PreLoadingDone()
  Bridge.GameMgrParkourPreLoadingDone()
  Bridge.GameMgrMeleePKPreLoadingDone()
end
