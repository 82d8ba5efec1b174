-- Lies over every match that is played in a room, and listens to it.
local Battle = Panel "UIPanelBattle"

-- Between two notes.
local GAP = 4
-- Seconds: who has fallen is seen anyway, but what friends write is read by people who fight.
local NEWS, WORDS = 3.5, 9
local HURRY = 30
-- Where a stick on the screen has the place of the votes: above it.
local ABOVE_STICK = EngineApi.Vector2.New(20, 222)

-- The first of each kind takes a moment: here behind the curtain, or it would be a pause in the fight.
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
  -- The next level is counted while the king of the last one is still cheered.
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
  self:Listen("Chat", "SAID", function(_, line)
    if line.to == "room" then
      self:Tell(Utils.GetLangWords("💬 {0}: {1}", line.name, line.text), WORDS)
    end
  end)
  self:Listen("Battle", "ShowLoadMapWaiting", function() self:Wait("The others are still loading…") end)
  self:Listen("Battle", "ShowLoadMapWaitingSelf", function() self:Wait("The others are waiting for you…") end)
  self:Listen("Battle", "HideLoadMapWaiting", function() self:Get("Waiting"):SetActive(false) end)
  self:Listen("battle", "GAME_BATTLE_OVER", self.Hide)
  -- What has come before the end of the line is still told after it.
  self:Listen("Net", "ON_BATTLE_SERVER_DISCONNECTED", self.Hide)
end

function Battle:ShowLevel()
  local now, most = unpack(self.level or { 1, 1 })
  self:SetText("Round", most > 1 and Utils.GetLangWords("Level {0} of {1}", now, most) or "")
end

function Battle:ShowTime(_, left)
  self:Get("Clock"):SetActive(true)
  local time = self:Get("Clock/Time", EngineApi.UI.Text)
  time.text = Utils.GetClock(left)
  time.color = left <= HURRY and EngineApi.Color.New(1, 0.77, 0.24, 1) or EngineApi.Color.New(1, 0.97, 0.93, 1)
end

function Battle:TellDeath(_, killer, _, victim)
  self:Tell(killer and Utils.GetLangWords("{0} ✊ {1}", killer, victim) or "💀 " .. victim)
end

-- Before the first level everybody is introduced: a note that begins behind that would only flash after it.
function Battle:TellNewcomer(name)
  if not Panels.IsOpen(CS.LuaCodeBridge.GetMode().IntroPanel) then
    self:Tell(Utils.GetLangWords("{0} has joined", name), NEWS, true)
  end
end

-- Whoever leaves at once hasn't said a name.
function Battle:TellLeaver(name)
  self:Tell(Utils.GetLangWords(name == "" and "Somebody has left" or "{0} has left", name), NEWS, true)
end

-- waits: it is told nowhere else, so a cheered winner only puts it off.
function Battle:Tell(text, seconds, waits)
  -- After the match people still fall, but it's no news.
  if not self.gameObject.activeInHierarchy then
    return
  end
  local notes = self:Get("Notes").transform
  self:AddPart("Notes", "UIBattleNote"):Show(text, math.max(seconds or NEWS, CS.ReadingTime.Of(text)), waits)
  -- The oldest go where the place is full: behind it people fight.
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
  self:Say("Waiting/Text", text)
  self:Get("Waiting"):SetActive(true)
end
