-- Players, rooms and the chat. Opened with the number of the player's room, it only invites others into that; with a mode and a level, into a match.
local Friends = Panel "UIPanelFriends"

local UI = EngineApi.UI

-- Seconds between updates of the lists.
local LOOK = 3
local LINES, SHOWN_LINES = "Sheet/Lines/List/Viewport/Content", 12
local LONGEST_ADDRESS = 18

function Friends:Awake()
  self:OnClick("Sheet/Close", self.Back)
  self:OnClick("Sheet/Create", function() self:Go(Rooms.create) end)
  self:OnClick("Sheet/Join", function() self:Join(self:Get("Sheet/Number", UI.InputField).text) end)
  self:OnClick("Sheet/Dice", function()
    self:Get("Sheet/Dice", inputNameButton):OnClickShot()
    Online.rename(self:Get("Sheet/Name", UI.InputField).text)
  end)
  self:Field("Sheet/Name", Online.name(), function(_, text)
    Online.rename(text)
    -- The name can't be empty.
    self:Get("Sheet/Name", UI.InputField).text = Online.name()
  end)
  self:Field("Sheet/Server/Address", CS.ServerAddress.Chosen, self.ChangeServer)
  self:OnClick("Sheet/Server/Switch", function()
    self:ChangeServer(self.other_server)
    self:Get("Sheet/Server/Address", UI.InputField).text = CS.ServerAddress.Chosen
  end)
  Chat.bind_input(self:Get("Sheet/Say", UI.InputField), "all")
  for _, line in ipairs(Chat.messages) do
    self:AddLine(line)
  end
  self:Listen("Rooms", "ENTER", self.Close)
  self:Listen("Battle", "LEVEL_ARRIVED", self.Close)
  self:Listen("Chat", "MESSAGE", self.AddLine)
  self:Listen("Chat", "CLEARED", function()
    self:Empty(LINES)
    self:Get("Sheet/Lines/Silence"):SetActive(true)
  end)
  self:Listen("Online", "LOGIN", self.Look)
  self:Listen("Online", "DISCONNECTED", self.ShowState)
  self.cs:SetTimeoutSteady(LOOK, function() self:Look() end, 0x7FFFFFFF)
end

function Friends:Open(vid, mode, level)
  self.vid, self.mode, self.level, self.only_calls = vid, mode, level, (vid or mode) ~= nil
  for _, part in ipairs { "RoomsTitle", "Create", "Number", "Join", "Rooms" } do
    self:Get("Sheet/" .. part):SetActive(not self.only_calls)
  end
  -- For inviting into a room there is no choice of servers, since others don't have this room. The status line gets that space.
  self:Get("Sheet/Server/Address"):SetActive(not vid)
  if vid then
    local line = self:Get("Sheet/Server/State").transform
    line.offsetMin, line.offsetMax = EngineApi.Vector2.New(136, 4), EngineApi.Vector2.New(-18, -4)
  end
  if self.only_calls then
    self:SetText("Sheet/PeopleTitle", Utils.GetLangWords(vid and "This is room {0}" or "Who plays with you?", vid))
    -- The list of players gets the space of the rooms.
    self:Get("Sheet/People").transform.sizeDelta = EngineApi.Vector2.New(672, 270)
  end
  Online.reconnect()
  self:ShowSwitch()
  self:Look()
end

-- Calls back when the player has changed the text and left the field.
function Friends:Field(path, text, done)
  local field = self:Get(path, UI.InputField)
  field.text = text
  CS.UILuaHelper.InputFieldOnEndEdit(field, function(new)
    done(self, new)
  end)
end

function Friends:ChangeServer(address)
  Online.change_server(address)
  self:ShowState()
end

-- The button switches between this computer's own server and the friend's.
function Friends:ShowSwitch()
  local is_away = CS.ServerAddress.Read(CS.ServerAddress.Chosen) ~= nil
  self.other_server = is_away and "" or CS.ServerAddress.Earlier
  self:Get("Sheet/Server/Switch"):SetActive(not self.vid and (is_away or self.other_server ~= ""))
  local address = self.other_server:gsub("^%a+://", "")
  address = #address > LONGEST_ADDRESS and address:sub(1, LONGEST_ADDRESS) .. "…" or address
  self:SetTranslatedText("Sheet/Server/Switch/Label", is_away and "🏠 This computer" or "👥 " .. address)
end

function Friends:Look()
  if not Online.me then
    self:ShowState()
    -- Until the server has answered, it isn't known who is online.
    self:Get("Sheet/Nobody"):SetActive(false)
    self:Get("Sheet/NoRoom"):SetActive(false)
    self:Fill("Sheet/People", "UIPersonRow", {})
    self:Fill("Sheet/Rooms", "UIRoomRow", {})
    return
  end
  Rpc.request("player.list", {}, function(answer)
    if answer and self.gameObject then
      self.has_company = #answer.players > 0
      self:ShowState()
      self:Get("Sheet/Nobody"):SetActive(not self.has_company)
      self:Fill("Sheet/People", "UIPersonRow", answer.players, function(person)
        if self.vid then
          Rooms.invite_to_room(person, self.vid)
        elseif self.mode then
          self:Go(Rooms.invite_to_match, person, self.mode, self.level)
        elseif person.joins then
          self:Go(Rooms.request_to_join, person)
        else
          self:Go(Rooms.create_and_invite, person)
        end
      end, not self.only_calls)
    end
  end)
  if not self.only_calls then
    Rpc.request("room.list", {}, function(answer)
      if answer and self.gameObject then
        self:Get("Sheet/NoRoom"):SetActive(#answer.rooms == 0)
        self:Fill("Sheet/Rooms", "UIRoomRow", answer.rooms, function(vid) self:Join(vid) end)
      end
    end)
  end
end

-- Rows are reused, so that a click isn't lost when the list is updated.
function Friends:Fill(list, kind, items, ...)
  self.rows = self.rows or {}
  local rows = self.rows[list] or {}
  self.rows[list] = rows
  for i = 1, math.max(#items, #rows) do
    if items[i] and not rows[i] then
      rows[i] = self:AddPart(list .. "/Viewport/Content", kind)
    end
    rows[i].gameObject:SetActive(items[i] ~= nil)
    if items[i] then
      rows[i]:Show(items[i], ...)
    end
  end
end

function Friends:AddLine(line)
  self:Get("Sheet/Lines/Silence"):SetActive(false)
  local list = self:Get("Sheet/Lines/List", UI.ScrollRect)
  local content = list.content
  if content.childCount >= SHOWN_LINES then
    EngineApi.Object.DestroyImmediate(content:GetChild(0).gameObject)
  end
  self:AddPart(LINES, "UIChatLine"):Show(line)
  UI.LayoutRebuilder.ForceRebuildLayoutImmediate(content)
  list.verticalNormalizedPosition = 0
end

function Friends:ShowState()
  local state
  if Online.me then
    state = CS.ServerAddress.Chosen == "" and not self.has_company and "One of you runs ./serve in the game's folder; the others type its address." or "You are connected."
  else
    state = (Online.refusal or not CS.ServerAddress.IsKnown) and Online.offline_reason() or "Looking for the server…"
  end
  self:SetText("Sheet/Server/State", Utils.GetLangWords(state))
  self:ShowSwitch()
end

function Friends:Join(vid)
  if vid ~= "" then
    self:Go(Rooms.join, vid)
  else
    self:Get("Sheet/Number", UI.InputField):ActivateInputField()
  end
end

-- Joins or creates a room, if the player is online.
function Friends:Go(how, ...)
  if Online.me then
    how(...)
  else
    -- Repeats the animation of the line that says why not.
    self:Get("Sheet/Server/State"):SetActive(false)
    self:Get("Sheet/Server/State"):SetActive(true)
  end
end

function Friends:Back()
  self:Close()
end
