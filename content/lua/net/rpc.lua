-- Requests to the gateway, and messages that it sends by itself.
--
--   Rpc.request("player.list", {}, function(answer, failure) ... end)    -- one of the two is nil; failure is a word
--   Events.add("lobby", "enter", function(room) ... end)                 -- messages that the server sends by itself
--
-- docs/scripts.md explains the fields whose names don't say it.
local cjson = require "cjson.safe"

local Bridge = CS.LuaCodeBridge

Rpc = {}

local callbacks = {}
local last_id = 0

-- cjson would encode an empty table as a list.
local function encode(body)
  return next(body) and cjson.encode(body) or "{}"
end

function Rpc.request(method, body, done)
  last_id = last_id + 1
  callbacks[last_id] = done or function() end
  local service, name = method:match("^(.-)%.(.+)$")
  Bridge.SendRequestJsonJsonNIL(last_id, service, name, encode(body))
end

Events.add("Host", "ON_RPC_RESPONSE_JSON_JSON", function(id, text)
  local done = callbacks[id]
  if not done then
    -- The response belongs to another script, which also gets this event.
    return
  end
  callbacks[id] = nil
  local answer = text and cjson.decode(text)
  if type(answer) ~= "table" then
    done(nil, "no_response")
  elseif answer.error then
    done(nil, answer.error)
  else
    done(answer)
  end
end)

Events.add("Host", "__CALL_LUA_RPC__JSON", function(_, service, method, text)
  local body = cjson.decode(text)
  if type(body) == "table" then
    Events.fire(service, method, body)
  end
end)
