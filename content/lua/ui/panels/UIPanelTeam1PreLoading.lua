-- Introduces the players for a moment, then requests the first level. It closes when that is loaded.
local Intro = Panel "UIPanelTeam1PreLoading"

-- Below dialogs, such as the one that says that the connection is lost.
Intro.layer = Layer.Screen

local Bridge = CS.LuaCodeBridge

local COUNTDOWN_DURATION = 3

-- Seconds before the panel says that others are still loading. Usually nobody is, and the text would only flash.
local WAITING_TEXT_DELAY = 0.5

local close = Intro.Close

-- Does nothing: the game calls this when the level starts loading, and until it has loaded, the scene would be empty.
function Intro:Close()
end

function Intro:Open()
  self:SetTranslatedText("Title", Bridge.GetMode().Name)
  self:Listen("Battle", "LEVEL_LOADED", close)
  self:CountDown(COUNTDOWN_DURATION)
end

function Intro:CountDown(seconds_left)
  if seconds_left > 0 then
    self:SetText("Info", Translate("Starts in {0}", seconds_left))
    self:After(1, function() self:CountDown(seconds_left - 1) end)
    return
  end
  self:After(WAITING_TEXT_DELAY, function() self:SetTranslatedText("Info", "Waiting for everybody…") end)
  -- Each function only does something in its own modes.
  Bridge.GameMgrTeam1PreLoadingDone()
  Bridge.GameMgrTeam2V2PreLoadingDone()
  Bridge.GameMgrParkourPreLoadingDone()
  Bridge.GameMgrMeleePKPreLoadingDone()
end
