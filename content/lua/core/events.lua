-- Events by group and name.
--
--   Events.add("Battle", "PLAYER_HP_CHANGE", function(team, is_self, hp) ... end)
--   Events.add("Battle", "PLAYER_HP_CHANGE", Hud.OnHp, hud)   -- calls hud:OnHp(...)
--   Events.remove(hud)                                        -- removes all handlers of hud
--   Events.fire("Battle", "MY_EVENT", 1, 2)
Events = {}

-- The handlers of each event. A change replaces the list, so that handlers can be added and removed while the event is being fired.
local handlers = {}

local function add_traceback(message)
  return debug.traceback(tostring(message), 2)
end

function Events.add(ns, name, handler, owner)
  if type(handler) ~= "function" then
    error("Events.add needs a function for " .. ns .. "." .. name, 2)
  end
  local key = ns .. "." .. name
  local list = { unpack(handlers[key] or {}) }
  list[#list + 1] = { handler = handler, owner = owner }
  handlers[key] = list
end

-- Removes a function, or all handlers of an owner.
function Events.remove(handler_or_owner)
  if handler_or_owner == nil then
    error("Events.remove needs a function or an owner", 2)
  end
  for key, list in pairs(handlers) do
    local remaining = {}
    for _, entry in ipairs(list) do
      if entry.handler ~= handler_or_owner and entry.owner ~= handler_or_owner then
        remaining[#remaining + 1] = entry
      end
    end
    handlers[key] = #remaining > 0 and remaining or nil
  end
end

-- Calls all handlers and returns true; false if there are none. If one fails, the error is logged and the others are still called.
function Events.fire(ns, name, ...)
  local list = handlers[ns .. "." .. name]
  if not list then
    return false
  end
  for i = 1, #list do
    local entry = list[i]
    local ok, error_text
    if entry.owner ~= nil then
      ok, error_text = xpcall(entry.handler, add_traceback, entry.owner, ...)
    else
      ok, error_text = xpcall(entry.handler, add_traceback, ...)
    end
    if not ok then
      EngineApi.Debug.LogError(error_text)
    end
  end
  return true
end
