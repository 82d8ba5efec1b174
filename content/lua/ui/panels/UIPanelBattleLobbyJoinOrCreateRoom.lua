-- The lobby of a custom room. Only its host can change the rules and start. It fires ("Room", "INVITE", vid), and ("Room", "MATCH_STARTED") when
-- the first level begins. The list of members, and what the host can do with them, is in UI/Room/Member and its RoomPersonInfo.
local Room = Panel "UIPanelBattleLobbyJoinOrCreateRoom"

-- So that questions and the friends' panel are shown in front of it.
Room.layer = Layer.Screen

local Bridge = CS.LuaCodeBridge

-- What limits a match: minutes or levels. Both are stored in one number, so that a single row can show them.
local MINUTES, LEVELS = 1, 2
local function ends(kind, value)
  return kind * 1000 + value
end

-- The sources of maps, one bit each.
local OFFICIAL, PLAYERS, MINE, OTHERS = 1, 2, 4, 8

-- Seconds until fallen players are revived in a race, and where.
local BACK = 3
local AT_CHECKPOINTS, AT_START = 1, 2

local RULES = {
  game = { name = "Mode", values = { { value = "fight", text = "Last one standing" }, { value = "race", text = "Race" } } },
  over = { name = "Ends after", default_index = 2, values = {
    { value = ends(MINUTES, 3), text = "{0} minutes", count = 3 },
    { value = ends(MINUTES, 5), text = "{0} minutes", count = 5 },
    { value = ends(MINUTES, 10), text = "{0} minutes", count = 10 },
    { value = ends(LEVELS, 5), text = "{0} levels", count = 5 },
    { value = ends(LEVELS, 10), text = "{0} levels", count = 10 },
  } },
  maps = { name = "Levels", values = {
    { value = OFFICIAL, text = "Built-in" },
    { value = PLAYERS, text = "Players' maps" },
    { value = MINE + OTHERS, text = "Our own maps" },
    { value = OFFICIAL + PLAYERS + MINE + OTHERS, text = "All mixed" },
  } },
  kill = { name = "For a knock-out", values = {
    { value = 1, text = "1 point" }, { value = 2, text = "{0} points", count = 2 }, { value = 3, text = "{0} points", count = 3 },
  } },
  king = { name = "For the crown", default_index = 2, values = {
    { value = 1, text = "1 point" }, { value = 3, text = "{0} points", count = 3 }, { value = 5, text = "{0} points", count = 5 },
  } },
  rounds = { name = "Ends after", default_index = 2, values = {
    { value = 3, text = "{0} levels", count = 3 }, { value = 5, text = "{0} levels", count = 5 }, { value = 10, text = "{0} levels", count = 10 },
  } },
  time = { name = "Time per level", default_index = 2, values = {
    { value = 60, text = "1 minute" }, { value = 120, text = "{0} minutes", count = 2 }, { value = 180, text = "{0} minutes", count = 3 },
  } },
  fallen = { name = "Respawn", values = { { value = AT_CHECKPOINTS, text = "At the checkpoint" }, { value = AT_START, text = "At the start" } } },
  open = { name = "Who can join", values = { { value = false, text = "Invited players" }, { value = true, text = "Everybody" } } },
}

-- The last page of the player's maps to be read, with twenty each: a room accepts no more of one player.
local LAST_PAGE = 2

-- The rules that only one of the two modes has.
local ONLY = { fight = { "over", "maps", "kill", "king" }, race = { "rounds", "time", "fallen" } }
local ORDER = { "game", "over", "maps", "kill", "king", "rounds", "time", "fallen", "open" }

function Room:Awake()
  self.rows = {}
  for _, name in ipairs(ORDER) do
    self.rows[name] = self:AddPart("Sheet/Rules", "UIRuleRow")
    self.rows[name]:Show(RULES[name], function() self:SendRules() end)
  end
  self:ShowTitle()
  self:Listen("Game", "LANGUAGE", self.ShowTitle)
  self:OnClick("Sheet/Start", function() Bridge.GameMgrSendJoinOrCreateStartLoading() end)
  self:OnClick("Sheet/Settings", function()
    Panels.Open("UIPanelSettings2", Layer.Menu, true, true, false, CS.PublicData.ins.room_vid, function() self:Back() end)
  end)
  self:OnClick("Corner/Leave", self.Back)
  self:OnClick("Corner/Invite", function() Events.fire("Room", "INVITE", CS.PublicData.ins.room_vid) end)
  Chat.bind_input(self:Get("Corner/Say", EngineApi.UI.InputField), "room")
  self:Listen("battle", "JoinOrCreateRoomSetNormalGameRuleDone", self.ShowRules)
  self:Listen("battle", "JoinOrCreateRoomSetParkourGameRuleDone", function(_, time, fallen, _, is_open, rounds)
    self.rows.time:SetValue(time)
    self.rows.fallen:SetValue(fallen)
    self.rows.rounds:SetValue(rounds)
    self.rows.open:SetValue(is_open)
    self:SetGame("race")
  end)
  self:Listen("battle", "JoinOrCreateRoomSelfHost", self.BecomeHost)
  self:Listen("battle", "JoinOrCreateRoomMemberNumChange", function(_, number)
    self.is_alone = number < 2
    self:ShowStart()
  end)
  -- A sound, since players who wait for friends may be looking elsewhere.
  self:Listen("uib", "PlayerEnterRoom", function() CS.UISounds.Play("ui_bell") end)
  self:Listen("battle", "JoinOrCreateChangeHost", function(_, _, name)
    Events.fire("ui", "pop_msg", Utils.GetLangWords("{0} is the host now", name), true)
  end)
  self:Listen("battle", "JoinOrCreateStartLoading", self.Wait)
  self:Listen("battle", "JoinOrCreateCountDown", self.Count)
  self:Listen("Net", "ON_BATTLE_SERVER_DISCONNECTED", function() self:Get("Count"):SetActive(false) end)
  self:Listen("battle", "JoinOrCreateClose", self.Begin)
  self:SetGame("fight")
  self.is_alone = true
  self:SetHost(false)
  self:BringMaps()
end

function Room:ShowTitle()
  self:SetText("Sheet/Title", Utils.GetLangWords("Room {0}", CS.PublicData.ins.room_vid))
end

-- Brings the player's own published maps into the room: the newest, if there are more than a room accepts of one player.
function Room:BringMaps(page)
  page = page or 0
  Rpc.request("map.list", { kind = "mine", page = page }, function(answer)
    for _, map in ipairs(answer and answer.rows or {}) do
      Bridge.GameMgrStartPushMyMap(map.state)
    end
    if answer and answer.more and page < LAST_PAGE then
      self:BringMaps(page + 1)
    else
      Bridge.GameMgrEndPushMap()
    end
  end)
end

function Room:SetHost(is_host)
  self.is_host = is_host
  for _, row in pairs(self.rows) do
    row:SetEditable(is_host)
  end
  self:ShowStart()
end

-- A player who is alone would win an empty level.
function Room:ShowStart()
  self:Get("Sheet/Start", EngineApi.UI.Button).interactable = self.is_host and not self.is_alone
  self:SetTranslatedText("Sheet/Start/Label", not self.is_host and "Waiting for the host…" or self.is_alone and "Waiting for friends…" or "▶ Start")
end

-- The rules of the last host go on, until this one changes them.
function Room:BecomeHost()
  if not self.is_host then
    self:SetHost(true)
    Bridge.GameMsgSendJoinOrCreateChangeHost()
  end
  self:SendRules()
end

function Room:SetGame(game)
  self.rows.game:SetValue(game)
  for kind, names in pairs(ONLY) do
    for _, name in ipairs(names) do
      self.rows[name].gameObject:SetActive(game == kind)
    end
  end
end

function Room:SendRules()
  if self.rows.game:GetValue() == "race" then
    Bridge.GameMgrSendJoinOrCreateRoomSettingDoneParkour(self.rows.time:GetValue(), self.rows.fallen:GetValue(), BACK, self.rows.open:GetValue(),
      self.rows.rounds:GetValue())
    return
  end
  local over, maps = self.rows.over:GetValue(), self.rows.maps:GetValue()
  local function has(bit)
    return math.floor(maps / bit) % 2 == 1
  end
  Bridge.GameMgrSendJoinOrCreateRoomSettingDoneNormal(has(OFFICIAL), has(PLAYERS), has(MINE), has(OTHERS),
    math.floor(over / 1000), over % 1000, self.rows.kill:GetValue(), self.rows.king:GetValue(), self.rows.open:GetValue())
end

function Room:ShowRules(official, players, mine, others, kind, value, kill, king, is_open)
  self.rows.over:SetValue(ends(kind, value))
  self.rows.maps:SetValue((official and OFFICIAL or 0) + (players and PLAYERS or 0) + (mine and MINE or 0) + (others and OTHERS or 0))
  self.rows.kill:SetValue(kill)
  self.rows.king:SetValue(king)
  self.rows.open:SetValue(is_open)
  self:SetGame("fight")
end

function Room:Begin()
  self:Close()
  Events.fire("Room", "MATCH_STARTED")
end

function Room:Wait()
  self:Get("Sheet", CS.Entrance):Leave()
  local corner, line = self:Get("Corner", CS.Entrance), self:Get("Corner/Say", EngineApi.UI.InputField)
  if line.isFocused then
    -- The text field closes when its player has finished the message.
    line.onEndEdit:AddListener(function() corner:Leave() end)
  else
    corner:Leave()
  end
end

function Room:Count(left)
  self:Get("Count"):SetActive(true)
  self:SetText("Count", tostring(left))
  CS.UISounds.Play("count_down_01")
end

function Room:Back()
  Dialogs.open {
    title = "Leave the room?", detail = self.is_alone and "The room will close." or "The others will play without you.",
    yes = "Leave", no = "Stay", is_destructive = true,
    -- The match may have begun meanwhile, and this panel be gone.
    on_yes = function() Events.fire("Game", "LEAVE_MATCH") end,
  }
  return false
end
