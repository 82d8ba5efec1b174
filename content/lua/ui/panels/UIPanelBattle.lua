-- The HUD of a match: clock, level, notices and votes.
local Battle = Panel "UIPanelBattle"

local NOTICE_SPACING = 4
-- Seconds. Deaths are seen anyway, but friends' messages have to be read during a fight.
local NOTICE_DURATION, CHAT_DURATION = 3.5, 9
local LOW_TIME = 30
-- The position of the votes above the on-screen stick, if there is one.
local ABOVE_STICK = EngineApi.Vector2.New(20, 222)

-- Loads notices and the result panel behind the loading screen, since their first use would interrupt the fight for a moment.
local function prewarm(self)
  self:AddPart("Notices", "UIStandingRow")
  self:AddNotice("💀")
  self:DestroyChildren("Notices")
  local result_panel = CS.LuaCodeBridge.GetMode().ResultPanel
  CS.UIResourcesLoader.ins:LoadPanel(result_panel ~= "" and result_panel or "UIPanelMatchOver", false)
end

function Battle:Awake()
  prewarm(self)
  if EngineApi.Preferences.GetInt("ShowTouchControls") == 1 then
    self:Get("Votes").transform.anchoredPosition = ABOVE_STICK
  end
  self:Listen("uib", "SyncGameResultTypeTime", self.ShowTime)
  self:Listen("uib", "SetGameResultTypeTimeVisible", function(_, visible) self:Get("Clock"):SetActive(visible) end)
  -- The number of the next level arrives while the winner of the last one is still being celebrated.
  self:Listen("uib", "SyncGameRoundCount", function(_, number, total) self.next_level = { number, total } end)
  self:Listen("Battle", "LEVEL_LOADED", function()
    self.level = self.next_level
    self:ShowLevel()
  end)
  self:Listen("Game", "LANGUAGE", self.ShowLevel)
  self:Listen("uib", "PlayeWasKill", self.AddDeathNotice)
  self:Listen("uib", "PlayeWasKillTeam2V2SameTeam", self.AddDeathNotice)
  self:Listen("uib", "PlayeDie2V2", function(_, _, name) self:AddDeathNotice(nil, nil, nil, name) end)
  self:Listen("Battle", "DUEL_FALL", function(_, killer, victim) self:AddDeathNotice(nil, killer, nil, victim) end)
  self:Listen("uib", "PlayerEnterRoom", self.AddJoinNotice)
  self:Listen("uib", "PlayerLeaveRoom", self.AddLeaveNotice)
  self:Listen("Battle", "BOT_TAKES_OVER", self.AddLeaveNotice)
  self:Listen("uib", "PlayerEscape2v2", function() self:AddNotice(Translate("One of your rivals didn't show up")) end)
  self:Listen("uib", "PlayerEscapeAll2v2", function() self:AddNotice(Translate("Your rivals didn't show up")) end)
  self:Listen("Chat", "MESSAGE", function(_, message)
    if message.to == "room" then
      self:AddNotice(Translate("💬 {0}: {1}", message.name, message.text), CHAT_DURATION)
    end
  end)
  self:Listen("Battle", "ShowLoadMapWaiting", function() self:ShowWaiting("The others are still loading…") end)
  self:Listen("Battle", "ShowLoadMapWaitingSelf", function() self:ShowWaiting("The others are waiting for you…") end)
  self:Listen("Battle", "HideLoadMapWaiting", function() self:Get("Waiting"):SetActive(false) end)
  self:Listen("battle", "GAME_BATTLE_OVER", self.Hide)
  -- Hides everything, since messages that arrived before the disconnection are still handled after it.
  self:Listen("Net", "ON_BATTLE_SERVER_DISCONNECTED", self.Hide)
end

function Battle:ShowLevel()
  local number, total = unpack(self.level or { 1, 1 })
  self:SetText("Level", total > 1 and Translate("Level {0} of {1}", number, total) or "")
end

function Battle:ShowTime(_, left)
  self:Get("Clock"):SetActive(true)
  local time = self:Get("Clock/Time", EngineApi.UI.Text)
  time.text = Utils.format_clock(left)
  time.color = left <= LOW_TIME and EngineApi.Color.New(1, 0.77, 0.24, 1) or EngineApi.Color.New(1, 0.97, 0.93, 1)
end

function Battle:AddDeathNotice(_, killer, _, victim)
  self:AddNotice(killer and Translate("{0} ✊ {1}", killer, victim) or "💀 " .. victim)
end

-- Before the first level, a panel introduces all players. A notice behind it would only flash up when that panel closes.
function Battle:AddJoinNotice(name)
  if not Panels.is_open(CS.LuaCodeBridge.GetMode().IntroPanel) then
    self:AddNotice(Translate("{0} has joined", name), NOTICE_DURATION, true)
  end
end

-- The name is empty if a player leaves before their client has sent it.
function Battle:AddLeaveNotice(name)
  self:AddNotice(Translate(name == "" and "Somebody has left" or "{0} has left", name), NOTICE_DURATION, true)
end

-- is_deferred: while a winner is being celebrated, the notice is delayed instead of dropped, since nothing else reports the event.
function Battle:AddNotice(text, seconds, is_deferred)
  -- The panel is hidden after the match, and deaths aren't reported any more.
  if not self.gameObject.activeInHierarchy then
    return
  end
  local notices = self:Get("Notices").transform
  self:AddPart("Notices", "UIBattleNotice"):Show(text, math.max(seconds or NOTICE_DURATION, CS.ReadingTime.Of(text)), is_deferred)
  -- If the notices need too much space, the oldest are removed, since they cover the fight.
  local height = 0
  for i = notices.childCount - 1, 0, -1 do
    local notice = notices:GetChild(i)
    height = height + notice.sizeDelta.y + NOTICE_SPACING
    if height > notices.sizeDelta.y then
      EngineApi.Object.DestroyImmediate(notice.gameObject)
    end
  end
end

function Battle:ShowWaiting(text)
  self:SetTranslatedText("Waiting/Text", text)
  self:Get("Waiting"):SetActive(true)
end
