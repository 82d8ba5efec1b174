-- Chat with everybody on the server, or with the players in the same room.
--
--   Chat.send("Hello", "all")                                    -- or "room"
--   Events.add("Chat", "MESSAGE", function(message) ... end)     -- message.name, message.text, message.to, message.from
local cjson = require "cjson.safe"

local Bridge = CS.LuaCodeBridge

local MAX_MESSAGES = 50
-- Seconds before the next attempt to connect.
local RECONNECT_DELAY = 3

-- Chat.messages has the last messages, the newest last.
Chat = { messages = {} }

-- Messages that wait for moderation. They are checked one after the other, so that each result belongs to the first of them.
local pending = {}

local is_connected = false

-- The server's refusals don't say which message they are about; it is nearly always the last one.
local last_sent

local function report_failure(message)
  ShowToast("Your message wasn't sent. Try again in a moment.")
  if message and message.on_failed then
    message.on_failed()
  end
end

local function moderate()
  Bridge.AiChatMsgCheck(CS.NetConfig.GateWayWWW_IP .. "/moderate", pending[1].text)
end

-- on_failed is optional, and called if the message couldn't be sent.
function Chat.send(text, to, on_failed)
  table.insert(pending, { text = text, to = to, on_failed = on_failed })
  if #pending == 1 then
    moderate()
  end
end

-- Sends what players type in a text field when they press Return. If the field only loses the focus, or its panel is closed, the text isn't finished.
function Chat.bind_input(field, to)
  local Input, KeyCode = EngineApi.Input, EngineApi.KeyCode
  CS.UILuaHelper.InputFieldOnEndEdit(field, function(text)
    if text ~= "" and (Input.GetKeyDown(KeyCode.Return) or Input.GetKeyDown(KeyCode.KeypadEnter)) then
      field.text = ""
      Chat.send(text, to, function()
        -- The player can send it again, unless the next message has been begun.
        if not field:IsDestroyed() and field.text == "" then
          field.text = text
          field:MoveTextEnd(false)
        end
      end)
      -- In a room the keys control the fighter again. In a panel the field keeps the focus, or typing the next message would press buttons.
      if to == "all" then
        field:ActivateInputField()
      end
    end
  end)
end

Events.add("chat", "_CommonSendFunc", function(answer, is_moderated)
  local message = table.remove(pending, 1)
  local result = is_moderated == 1 and cjson.decode(answer)
  local text = type(result) == "table" and result.mps_filter_result or message.text
  if is_connected then
    last_sent = message
    Bridge.SendToChatServer(cjson.encode { t = "say", to = message.to, text = text })
  else
    report_failure(message)
  end
  if pending[1] then
    moderate()
  end
end)

-- The response to the login, which contains the address of the chat server.
local login

local function connect()
  is_connected = true
  -- Cleared first, since a new connection is only made if the address changes.
  Bridge.ConnectChatServer("", 0)
  Bridge.ConnectChatServer(login.chat.ip, login.chat.port)
  Bridge.SendToChatServer(cjson.encode { t = "hi", uuid = login.profile.uuid, token = login.chat.token })
end

Events.add("Online", "LOGIN", function(answer)
  if login and login.store ~= answer.store then
    -- The messages are from another server: store is the id of its data.
    Chat.messages = {}
    Events.fire("Chat", "CLEARED")
  end
  login = answer
  connect()
end)

Events.add("Chat", "LOST", function()
  is_connected = false
  local lost_login = login
  CS.Timers.ins:SetTimeoutSteady(RECONNECT_DELAY, function()
    -- After a new login, there already is a new connection.
    if Online.me and login == lost_login then
      connect()
    end
  end)
end)

-- The player may have chosen another server, which doesn't respond yet.
Events.add("Online", "DISCONNECTED", function()
  is_connected = false
  Bridge.ConnectChatServer("", 0)
end)

Events.add("datab", "DataChatMgr_ChatServerMgr", function(text)
  local message = cjson.decode(text)
  local kind = type(message) == "table" and message.t
  if kind == "no" then
    -- The server has rejected the message, since there are too many at the moment.
    report_failure(last_sent)
  end
  if kind ~= "say" then
    return
  end
  if #Chat.messages == MAX_MESSAGES then
    table.remove(Chat.messages, 1)
  end
  table.insert(Chat.messages, message)
  Events.fire("Chat", "MESSAGE", message)
end)
