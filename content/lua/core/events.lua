-- Events by group and name.
--
--   Events.add("Battle", "PLAYER_HP_CHANGE", function(team, is_self, hp) ... end)
--   Events.add("Battle", "PLAYER_HP_CHANGE", Hud.OnHp, hud)   -- calls hud:OnHp(...)
--   Events.remove(hud)                                        -- removes all handlers of hud
--   Events.fire("Battle", "MY_EVENT", 1, 2)
Events = {}

-- Lists are replaced instead of changed, so that handlers can be added and removed while an event is being raised.
local lists = {}

local function trace(failure)
  return debug.traceback(tostring(failure), 2)
end

function Events.add(ns, name, handler, owner)
  if type(handler) ~= "function" then
    error("Events.add needs a function for " .. ns .. "." .. name, 2)
  end
  local key = ns .. "." .. name
  local list = { unpack(lists[key] or {}) }
  list[#list + 1] = { handler = handler, owner = owner }
  lists[key] = list
end

-- Removes a function, or all handlers of an owner.
function Events.remove(what)
  for key, list in pairs(lists) do
    local rest = {}
    for _, entry in ipairs(list) do
      if entry.handler ~= what and entry.owner ~= what then
        rest[#rest + 1] = entry
      end
    end
    lists[key] = #rest > 0 and rest or nil
  end
end

-- Returns true if there was a handler. If one fails, the error is logged and the others are still called.
function Events.fire(ns, name, ...)
  local list = lists[ns .. "." .. name]
  if not list then
    return false
  end
  for i = 1, #list do
    local entry = list[i]
    local ok, failure
    if entry.owner ~= nil then
      ok, failure = xpcall(entry.handler, trace, entry.owner, ...)
    else
      ok, failure = xpcall(entry.handler, trace, ...)
    end
    if not ok then
      EngineApi.Debug.LogError(failure)
    end
  end
  return true
end
