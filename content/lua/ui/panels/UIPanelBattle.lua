-- The panel over every match in a room.
local Battle = Panel "UIPanelBattle"

-- The space between two notes.
local GAP = 4
-- Seconds. Falls are seen anyway, but messages of friends have to be read during a fight.
local NEWS, WORDS = 3.5, 9
local HURRY = 30
-- The position of the votes above the on-screen stick, if there is one.
local ABOVE_STICK = EngineApi.Vector2.New(20, 222)

-- Creating the first object of each kind takes a moment. So it is done behind the loading curtain, and doesn't interrupt the fight.
local function make_ahead(self)
  self:AddPart("Notes", "UIStandingRow")
  self:Tell("💀")
  self:Empty("Notes")
  local results = CS.LuaCodeBridge.GetMode().ResultPanel
  CS.UIResourcesLoader.ins:LoadPanel(results ~= "" and results or "UIPanelMatchOver", false)
end

function Battle:Awake()
  make_ahead(self)
  if EngineApi.Preferences.GetInt("ShowTouchControls") == 1 then
    self:Get("Votes").transform.anchoredPosition = ABOVE_STICK
  end
  self:Listen("uib", "SyncGameResultTypeTime", self.ShowTime)
  self:Listen("uib", "SetGameResultTypeTimeVisible", function(_, visible) self:Get("Clock"):SetActive(visible) end)
  -- The count of the next level arrives while the winner of the last one is still celebrated.
  self:Listen("uib", "SyncGameRoundCount", function(_, now, most) self.next_level = { now, most } end)
  self:Listen("Battle", "LEVEL_ARRIVED", function()
    self.level = self.next_level
    self:ShowLevel()
  end)
  self:Listen("Game", "LANGUAGE", self.ShowLevel)
  self:Listen("uib", "PlayeWasKill", self.TellDeath)
  self:Listen("uib", "PlayeWasKillTeam2V2SameTeam", self.TellDeath)
  self:Listen("uib", "PlayeDie2V2", function(_, _, name) self:TellDeath(nil, nil, nil, name) end)
  self:Listen("Battle", "DUEL_FALL", function(_, killer, victim) self:TellDeath(nil, killer, nil, victim) end)
  self:Listen("uib", "PlayerEnterRoom", self.TellNewcomer)
  self:Listen("uib", "PlayerLeaveRoom", self.TellLeaver)
  self:Listen("Battle", "BOT_TAKES_OVER", self.TellLeaver)
  self:Listen("uib", "PlayerEscape2v2", function() self:Tell(Utils.GetLangWords("One of your rivals didn't show up")) end)
  self:Listen("uib", "PlayerEscapeAll2v2", function() self:Tell(Utils.GetLangWords("Your rivals didn't show up")) end)
  self:Listen("Chat", "MESSAGE", function(_, line)
    if line.to == "room" then
      self:Tell(Utils.GetLangWords("💬 {0}: {1}", line.name, line.text), WORDS)
    end
  end)
  self:Listen("Battle", "ShowLoadMapWaiting", function() self:Wait("The others are still loading…") end)
  self:Listen("Battle", "ShowLoadMapWaitingSelf", function() self:Wait("The others are waiting for you…") end)
  self:Listen("Battle", "HideLoadMapWaiting", function() self:Get("Waiting"):SetActive(false) end)
  self:Listen("battle", "GAME_BATTLE_OVER", self.Hide)
  -- Messages that arrived before the connection was lost are still handled afterwards.
  self:Listen("Net", "ON_BATTLE_SERVER_DISCONNECTED", self.Hide)
end

function Battle:ShowLevel()
  local now, most = unpack(self.level or { 1, 1 })
  self:SetText("Round", most > 1 and Utils.GetLangWords("Level {0} of {1}", now, most) or "")
end

function Battle:ShowTime(_, left)
  self:Get("Clock"):SetActive(true)
  local time = self:Get("Clock/Time", EngineApi.UI.Text)
  time.text = Utils.FormatClock(left)
  time.color = left <= HURRY and EngineApi.Color.New(1, 0.77, 0.24, 1) or EngineApi.Color.New(1, 0.97, 0.93, 1)
end

function Battle:TellDeath(_, killer, _, victim)
  self:Tell(killer and Utils.GetLangWords("{0} ✊ {1}", killer, victim) or "💀 " .. victim)
end

-- Before the first level a panel introduces everybody: a note behind it would only flash up when it closes.
function Battle:TellNewcomer(name)
  if not Panels.IsOpen(CS.LuaCodeBridge.GetMode().IntroPanel) then
    self:Tell(Utils.GetLangWords("{0} has joined", name), NEWS, true)
  end
end

-- There is no name if a player leaves before their client has sent it.
function Battle:TellLeaver(name)
  self:Tell(Utils.GetLangWords(name == "" and "Somebody has left" or "{0} has left", name), NEWS, true)
end

-- waits: this note is the only message about the event, so it is delayed, not dropped, while a winner is celebrated.
function Battle:Tell(text, seconds, waits)
  -- After the match, falls aren't reported any more.
  if not self.gameObject.activeInHierarchy then
    return
  end
  local notes = self:Get("Notes").transform
  self:AddPart("Notes", "UIBattleNote"):Show(text, math.max(seconds or NEWS, CS.ReadingTime.Of(text)), waits)
  -- If there are too many notes, the oldest are removed, since they cover the fight.
  local height = 0
  for i = notes.childCount - 1, 0, -1 do
    local note = notes:GetChild(i)
    height = height + note.sizeDelta.y + GAP
    if height > notes.sizeDelta.y then
      EngineApi.Object.DestroyImmediate(note.gameObject)
    end
  end
end

function Battle:Wait(text)
  self:SetTranslatedText("Waiting/Text", text)
  self:Get("Waiting"):SetActive(true)
end
