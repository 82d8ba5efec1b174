-- Chat with everybody on the server, or with the players in the same room.
--
--   Chat.send("Hello", "all")                                    -- or "room"
--   Events.add("Chat", "MESSAGE", function(line) ... end)        -- line.name, line.text, line.to, line.from
local cjson = require "cjson.safe"

local Bridge = CS.LuaCodeBridge

local MOST_LINES = 50
-- Seconds until a lost connection is made again.
local PAUSE = 3

-- Chat.messages has the last messages, the newest last.
Chat = { messages = {} }

-- Texts are checked before they are sent, one after the other, so that each result belongs to the first of them.
local unsaid = {}

-- Without a connection, messages can't be sent.
local has_line = false

-- The server's refusals don't say which message they are about; it is nearly always the last one.
local last_sent

local function report_failure(message)
  ShowToast("Your message wasn't sent. Try again in a moment.")
  if message and message.on_failed then
    message.on_failed()
  end
end

local function judge()
  Bridge.AiChatMsgCheck(CS.NetConfig.GateWayWWW_IP .. "/moderate", unsaid[1].text)
end

-- on_failed is optional, and called if the message couldn't be sent.
function Chat.send(text, to, on_failed)
  table.insert(unsaid, { text = text, to = to, on_failed = on_failed })
  if #unsaid == 1 then
    judge()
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

Events.add("chat", "_CommonSendFunc", function(answer, is_judged)
  local line = table.remove(unsaid, 1)
  local verdict = is_judged == 1 and cjson.decode(answer)
  local text = type(verdict) == "table" and verdict.mps_filter_result or line.text
  if has_line then
    last_sent = line
    Bridge.SendToChatServer(cjson.encode { t = "say", to = line.to, text = text })
  else
    report_failure(line)
  end
  if unsaid[1] then
    judge()
  end
end)

-- The login's answer, which contains the address of the chat.
local login

local function connect()
  has_line = true
  -- Cleared first, since a new connection is only made if the address changes.
  Bridge.ConnectChatServer("", 0)
  Bridge.ConnectChatServer(login.chat.ip, login.chat.port)
  Bridge.SendToChatServer(cjson.encode { t = "hi", uuid = login.profile.uuid, token = login.chat.token })
end

Events.add("Online", "LOGIN", function(answer)
  if login and login.store ~= answer.store then
    -- These messages are from another server.
    Chat.messages = {}
    Events.fire("Chat", "CLEARED")
  end
  login = answer
  connect()
end)

Events.add("Chat", "LOST", function()
  has_line = false
  local lost = login
  CS.Timers.ins:SetTimeoutSteady(PAUSE, function()
    -- After a new login, there already is a new connection.
    if Online.me and login == lost then
      connect()
    end
  end)
end)

Events.add("datab", "DataChatMgr_ChatServerMgr", function(text)
  local line = cjson.decode(text)
  local kind = type(line) == "table" and line.t
  if kind == "no" then
    -- There are too many messages at the moment.
    report_failure(last_sent)
  end
  if kind ~= "say" then
    return
  end
  if #Chat.messages == MOST_LINES then
    table.remove(Chat.messages, 1)
  end
  table.insert(Chat.messages, line)
  Events.fire("Chat", "MESSAGE", line)
end)
