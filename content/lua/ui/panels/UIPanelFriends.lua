-- Players, rooms and the chat. Opened with the number of the player's room, it only invites others to that; with a mode and a level, to a match.
local Friends = Panel "UIPanelFriends"

local UI = EngineApi.UI

-- Seconds between updates of the lists.
local REFRESH_INTERVAL = 3
local CHAT_CONTENT, MAX_CHAT_MESSAGES = "Window/Chat/List/Viewport/Content", 12
local MAX_ADDRESS_LENGTH = 18

function Friends:Awake()
  self:OnClick("Window/Close", self.Back)
  self:OnClick("Window/Create", function() self:RunIfOnline(Rooms.create) end)
  self:OnClick("Window/Join", function() self:Join(self:Get("Window/Number", UI.InputField).text) end)
  self:OnClick("Window/RandomName", function()
    self:Get("Window/RandomName", inputNameButton):OnClickShot()
    Online.rename(self:Get("Window/Name", UI.InputField).text)
  end)
  self:BindField("Window/Name", Online.name(), function(_, text)
    Online.rename(text)
    -- An empty name is ignored.
    self:Get("Window/Name", UI.InputField).text = Online.name()
  end)
  self:BindField("Window/Server/Address", CS.ServerAddress.Chosen, self.ChangeServer)
  self:OnClick("Window/Server/Switch", function()
    self:ChangeServer(self.other_server)
    self:Get("Window/Server/Address", UI.InputField).text = CS.ServerAddress.Chosen
  end)
  Chat.bind_input(self:Get("Window/ChatInput", UI.InputField), "all")
  for _, message in ipairs(Chat.messages) do
    self:AddChatMessage(message)
  end
  self:Listen("Room", "ENTER", self.Close)
  self:Listen("Battle", "LEVEL_LOADED", self.Close)
  self:Listen("Chat", "MESSAGE", self.AddChatMessage)
  self:Listen("Chat", "CLEARED", function()
    self:DestroyChildren(CHAT_CONTENT)
    self:Get("Window/Chat/NoMessages"):SetActive(true)
  end)
  self:Listen("Online", "LOGIN", self.Refresh)
  self:Listen("Online", "DISCONNECTED", self.ShowState)
  self.cs:SetTimeoutSteady(REFRESH_INTERVAL, function() self:Refresh() end, 0x7FFFFFFF)
end

function Friends:Open(vid, mode, level)
  self.vid, self.mode, self.level, self.only_invites = vid, mode, level, (vid or mode) ~= nil
  for _, part in ipairs { "RoomsTitle", "Create", "Number", "Join", "Rooms" } do
    self:Get("Window/" .. part):SetActive(not self.only_invites)
  end
  -- Other servers don't have this room, so the server can't be changed here. The status line gets that space.
  self:Get("Window/Server/Address"):SetActive(not vid)
  if vid then
    local status = self:Get("Window/Server/State").transform
    status.offsetMin, status.offsetMax = EngineApi.Vector2.New(136, 4), EngineApi.Vector2.New(-18, -4)
  end
  if self.only_invites then
    self:SetText("Window/PlayersTitle", Translate(vid and "This is room {0}" or "Who plays with you?", vid))
    -- The list of players gets the space of the rooms.
    self:Get("Window/Players").transform.sizeDelta = EngineApi.Vector2.New(672, 270)
  end
  Online.reconnect()
  self:RefreshServerSwitch()
  self:Refresh()
end

-- Sets the text of a field, and calls back when the player has finished editing it.
function Friends:BindField(path, text, on_edited)
  local field = self:Get(path, UI.InputField)
  field.text = text
  CS.UILuaHelper.InputFieldOnEndEdit(field, function(new)
    on_edited(self, new)
  end)
end

function Friends:ChangeServer(address)
  Online.change_server(address)
  self:ShowState()
end

-- The button switches between this computer's own server and the friend's.
function Friends:RefreshServerSwitch()
  local is_remote = CS.ServerAddress.Parse(CS.ServerAddress.Chosen) ~= nil
  self.other_server = is_remote and "" or CS.ServerAddress.Previous
  self:Get("Window/Server/Switch"):SetActive(not self.vid and (is_remote or self.other_server ~= ""))
  local address = self.other_server:gsub("^%a+://", "")
  address = #address > MAX_ADDRESS_LENGTH and address:sub(1, MAX_ADDRESS_LENGTH) .. "…" or address
  self:SetTranslatedText("Window/Server/Switch/Label", is_remote and "🏠 This computer" or "👥 " .. address)
end

function Friends:Refresh()
  if not Online.me then
    self:ShowState()
    -- Until the server has answered, it isn't known who is online.
    self:Get("Window/NoPlayers"):SetActive(false)
    self:Get("Window/NoRooms"):SetActive(false)
    self:FillList("Window/Players", "UIPersonRow", {})
    self:FillList("Window/Rooms", "UIRoomRow", {})
    return
  end
  Rpc.request("player.list", {}, function(answer)
    if answer and self.gameObject then
      self.has_others = #answer.players > 0
      self:ShowState()
      self:Get("Window/NoPlayers"):SetActive(not self.has_others)
      self:FillList("Window/Players", "UIPersonRow", answer.players, function(person)
        if self.vid then
          Rooms.invite_to_room(person, self.vid)
        elseif self.mode then
          self:RunIfOnline(Rooms.invite_to_match, person, self.mode, self.level)
        elseif person.joins then
          self:RunIfOnline(Rooms.request_to_join, person)
        else
          self:RunIfOnline(Rooms.create_and_invite, person)
        end
      end, not self.only_invites)
    end
  end)
  if not self.only_invites then
    Rpc.request("room.list", {}, function(answer)
      if answer and self.gameObject then
        self:Get("Window/NoRooms"):SetActive(#answer.rooms == 0)
        self:FillList("Window/Rooms", "UIRoomRow", answer.rooms, function(vid) self:Join(vid) end)
      end
    end)
  end
end

-- Rows are reused, so that a click isn't lost when the list is updated.
function Friends:FillList(list, component, items, ...)
  self.rows = self.rows or {}
  local rows = self.rows[list] or {}
  self.rows[list] = rows
  for i = 1, math.max(#items, #rows) do
    if items[i] and not rows[i] then
      rows[i] = self:AddPart(list .. "/Viewport/Content", component)
    end
    rows[i].gameObject:SetActive(items[i] ~= nil)
    if items[i] then
      rows[i]:Show(items[i], ...)
    end
  end
end

function Friends:AddChatMessage(message)
  self:Get("Window/Chat/NoMessages"):SetActive(false)
  local list = self:Get("Window/Chat/List", UI.ScrollRect)
  local content = list.content
  if content.childCount >= MAX_CHAT_MESSAGES then
    EngineApi.Object.DestroyImmediate(content:GetChild(0).gameObject)
  end
  self:AddPart(CHAT_CONTENT, "UIChatLine"):Show(message)
  UI.LayoutRebuilder.ForceRebuildLayoutImmediate(content)
  list.verticalNormalizedPosition = 0
end

function Friends:ShowState()
  local state
  if Online.me then
    state = CS.ServerAddress.Chosen == "" and not self.has_others and "One of you runs ./serve in the game's folder; the others type its address."
      or "You are connected."
  else
    state = (Online.problem or not CS.ServerAddress.HasServer) and Online.offline_reason() or "Looking for the server…"
  end
  self:SetText("Window/Server/State", Translate(state))
  self:RefreshServerSwitch()
end

function Friends:Join(vid)
  if vid ~= "" then
    self:RunIfOnline(Rooms.join, vid)
  else
    self:Get("Window/Number", UI.InputField):ActivateInputField()
  end
end

function Friends:RunIfOnline(action, ...)
  if Online.me then
    action(...)
  else
    -- Repeats the animation of the status line, which says why the player is offline.
    self:Get("Window/Server/State"):SetActive(false)
    self:Get("Window/Server/State"):SetActive(true)
  end
end

function Friends:Back()
  self:Close()
end
