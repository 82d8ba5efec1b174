-- The lobby of a custom room. Only its host can change the rules and start. It fires ("Room", "INVITE", vid), and ("Room", "MATCH_STARTED") when
-- the first level begins. The list of members, and what the host can do with them, is in UI/Room/Member and its RoomPersonInfo.
local Room = Panel "UIPanelBattleLobbyJoinOrCreateRoom"

-- Keeps dialogs and the friends' panel in front of it.
Room.layer = Layer.Screen

local Bridge = CS.LuaCodeBridge

-- A match ends after some minutes or levels. Unit and value are encoded in one number, so that a single row can offer both.
local MINUTES, LEVELS = 1, 2
local function encode_limit(unit, value)
  return unit * 1000 + value
end

-- The sources of maps, as flags: the game itself, the server's gallery, the host's own maps, and those of the others in the room.
local BUILT_IN, GALLERY, HOST, OTHERS = 1, 2, 4, 8

-- Seconds until players respawn in a race, and where.
local RESPAWN_DELAY = 3
local AT_CHECKPOINTS, AT_START = 1, 2

local RULES = {
  mode = { name = "Mode", values = { { value = "fight", text = "Last one standing" }, { value = "race", text = "Race" } } },
  limit = { name = "Ends after", default_index = 2, values = {
    { value = encode_limit(MINUTES, 3), text = "{0} minutes", count = 3 },
    { value = encode_limit(MINUTES, 5), text = "{0} minutes", count = 5 },
    { value = encode_limit(MINUTES, 10), text = "{0} minutes", count = 10 },
    { value = encode_limit(LEVELS, 5), text = "{0} levels", count = 5 },
    { value = encode_limit(LEVELS, 10), text = "{0} levels", count = 10 },
  } },
  maps = { name = "Levels", values = {
    { value = BUILT_IN, text = "Built-in" },
    { value = GALLERY, text = "Players' maps" },
    { value = HOST + OTHERS, text = "Our own maps" },
    { value = BUILT_IN + GALLERY + HOST + OTHERS, text = "All mixed" },
  } },
  kill_points = { name = "For a knock-out", values = {
    { value = 1, text = "1 point" }, { value = 2, text = "{0} points", count = 2 }, { value = 3, text = "{0} points", count = 3 },
  } },
  king_points = { name = "For the crown", default_index = 2, values = {
    { value = 1, text = "1 point" }, { value = 3, text = "{0} points", count = 3 }, { value = 5, text = "{0} points", count = 5 },
  } },
  rounds = { name = "Ends after", default_index = 2, values = {
    { value = 3, text = "{0} levels", count = 3 }, { value = 5, text = "{0} levels", count = 5 }, { value = 10, text = "{0} levels", count = 10 },
  } },
  time_limit = { name = "Time per level", default_index = 2, values = {
    { value = 60, text = "1 minute" }, { value = 120, text = "{0} minutes", count = 2 }, { value = 180, text = "{0} minutes", count = 3 },
  } },
  respawn = { name = "Respawn", values = { { value = AT_CHECKPOINTS, text = "At the checkpoint" }, { value = AT_START, text = "At the start" } } },
  access = { name = "Who can join", values = { { value = false, text = "Invited players" }, { value = true, text = "Everybody" } } },
}

-- The last page of the player's maps that is loaded, from 0. A page has 20 maps, and a room accepts 50 from each player.
local LAST_PAGE = 2

-- The rules that only apply to one of the two modes.
local MODE_RULES = { fight = { "limit", "maps", "kill_points", "king_points" }, race = { "rounds", "time_limit", "respawn" } }
local RULE_ORDER = { "mode", "limit", "maps", "kill_points", "king_points", "rounds", "time_limit", "respawn", "access" }

function Room:Awake()
  self.rows = {}
  for _, name in ipairs(RULE_ORDER) do
    self.rows[name] = self:AddPart("Window/Rules", "UIRuleRow")
    self.rows[name]:Show(RULES[name], function() self:SendRules() end)
  end
  self:ShowTitle()
  self:Listen("Game", "LANGUAGE", self.ShowTitle)
  self:OnClick("Window/Start", function() Bridge.GameMgrSendJoinOrCreateStartLoading() end)
  self:OnClick("Window/Settings", function()
    Panels.open("UIPanelSettings2", Layer.Menu, true, true, false, CS.PublicData.ins.room_vid, function() self:Back() end)
  end)
  self:OnClick("Corner/Leave", self.Back)
  self:OnClick("Corner/Invite", function() Events.fire("Room", "INVITE", CS.PublicData.ins.room_vid) end)
  Chat.bind_input(self:Get("Corner/ChatInput", EngineApi.UI.InputField), "room")
  self:Listen("battle", "JoinOrCreateRoomSetNormalGameRuleDone", self.ShowRules)
  self:Listen("battle", "JoinOrCreateRoomSetParkourGameRuleDone", function(_, time_limit, respawn, _, is_open, rounds)
    self.rows.time_limit:SetValue(time_limit)
    self.rows.respawn:SetValue(respawn)
    self.rows.rounds:SetValue(rounds)
    self.rows.access:SetValue(is_open)
    self:SetMode("race")
  end)
  self:Listen("battle", "JoinOrCreateRoomSelfHost", self.BecomeHost)
  self:Listen("battle", "JoinOrCreateRoomMemberNumChange", function(_, number)
    self.is_alone = number < 2
    self:RefreshStartButton()
  end)
  -- A sound, since players who wait for friends may be looking elsewhere.
  self:Listen("uib", "PlayerEnterRoom", function() CS.UISounds.Play("ui_bell") end)
  self:Listen("battle", "JoinOrCreateChangeHost", function(_, _, name)
    Events.fire("ui", "pop_msg", Translate("{0} is the host now", name), true)
  end)
  self:Listen("battle", "JoinOrCreateStartLoading", self.HideControls)
  self:Listen("battle", "JoinOrCreateCountDown", self.ShowCountdown)
  self:Listen("Net", "ON_BATTLE_SERVER_DISCONNECTED", function() self:Get("Count"):SetActive(false) end)
  self:Listen("battle", "JoinOrCreateClose", self.CloseLobby)
  self:SetMode("fight")
  self.is_alone = true
  self:SetHost(false)
  self:SendMaps()
end

function Room:ShowTitle()
  self:SetText("Window/Title", Translate("Room {0}", CS.PublicData.ins.room_vid))
end

-- Adds the player's published maps to those of the room; only the newest, if there are more than it accepts from one player.
function Room:SendMaps(page)
  page = page or 0
  Rpc.request("map.list", { kind = "mine", page = page }, function(answer)
    for _, map in ipairs(answer and answer.rows or {}) do
      Bridge.GameMgrStartPushMyMap(map.state)
    end
    if answer and answer.more and page < LAST_PAGE then
      self:SendMaps(page + 1)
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
  self:RefreshStartButton()
end

-- A host who is alone can't start: they would win an empty level.
function Room:RefreshStartButton()
  self:Get("Window/Start", EngineApi.UI.Button).interactable = self.is_host and not self.is_alone
  self:SetTranslatedText("Window/Start/Label", not self.is_host and "Waiting for the host…" or self.is_alone and "Waiting for friends…" or "▶ Start")
end

-- The rules of the last host stay in force until this one changes them.
function Room:BecomeHost()
  if not self.is_host then
    self:SetHost(true)
    Bridge.GameMsgSendJoinOrCreateChangeHost()
  end
  self:SendRules()
end

function Room:SetMode(mode)
  self.rows.mode:SetValue(mode)
  for rule_mode, names in pairs(MODE_RULES) do
    for _, name in ipairs(names) do
      self.rows[name].gameObject:SetActive(mode == rule_mode)
    end
  end
end

function Room:SendRules()
  if self.rows.mode:GetValue() == "race" then
    Bridge.GameMgrSendJoinOrCreateRoomSettingDoneParkour(self.rows.time_limit:GetValue(), self.rows.respawn:GetValue(), RESPAWN_DELAY,
      self.rows.access:GetValue(), self.rows.rounds:GetValue())
    return
  end
  local limit, maps = self.rows.limit:GetValue(), self.rows.maps:GetValue()
  local function has(bit)
    return math.floor(maps / bit) % 2 == 1
  end
  Bridge.GameMgrSendJoinOrCreateRoomSettingDoneNormal(has(BUILT_IN), has(GALLERY), has(HOST), has(OTHERS),
    math.floor(limit / 1000), limit % 1000, self.rows.kill_points:GetValue(), self.rows.king_points:GetValue(), self.rows.access:GetValue())
end

function Room:ShowRules(built_in, gallery, host, others, unit, value, kill_points, king_points, is_open)
  self.rows.limit:SetValue(encode_limit(unit, value))
  self.rows.maps:SetValue((built_in and BUILT_IN or 0) + (gallery and GALLERY or 0) + (host and HOST or 0) + (others and OTHERS or 0))
  self.rows.kill_points:SetValue(kill_points)
  self.rows.king_points:SetValue(king_points)
  self.rows.access:SetValue(is_open)
  self:SetMode("fight")
end

function Room:CloseLobby()
  self:Close()
  Events.fire("Room", "MATCH_STARTED")
end

function Room:HideControls()
  self:Get("Window", CS.EntranceAnimation):PlayExit()
  local corner, chat_input = self:Get("Corner", CS.EntranceAnimation), self:Get("Corner/ChatInput", EngineApi.UI.InputField)
  if chat_input.isFocused then
    -- The chat stays visible until the player has finished their message.
    chat_input.onEndEdit:AddListener(function() corner:PlayExit() end)
  else
    corner:PlayExit()
  end
end

function Room:ShowCountdown(left)
  self:Get("Count"):SetActive(true)
  self:SetText("Count", tostring(left))
  CS.UISounds.Play("count_down_01")
end

function Room:Back()
  Dialogs.open {
    title = "Leave the room?", detail = self.is_alone and "The room will close." or "The others will play without you.",
    yes = "Leave", no = "Stay", is_destructive = true,
    -- The match may have started meanwhile, which closes this panel.
    on_yes = function() Events.fire("Game", "LEAVE_MATCH") end,
  }
  return false
end
