-- Sockets that give up. By themselves they wait for ever, and the whole game with them. All of them together may wait for some seconds, and later
-- for a small part of the time. A socket for which a script has set a time keeps to that.
local host = ...

local getmetatable, max, min, pairs, setmetatable, type = getmetatable, math.max, math.min, pairs, setmetatable, type

local MOST, SHARE = 3, 0.1
-- What works comes in such a time, also when others have waited in vain.
local LEAST = 0.05

return function(open)
  return function(name)
    local core = open(name)
    local now = core.gettime
    local left, looked = MOST, now()

    -- Seconds that somebody may wait now.
    local function begin()
      local at = now()
      left, looked = min(MOST, left + max(0, at - looked) * SHARE), at
      return max(left, LEAST)
    end

    local function finish(...)
      local at = now()
      left, looked = max(0, left - max(0, at - looked)), at
      return ...
    end

    -- Nobody can tell the system how long to look for a name, so the host tries it first.
    local function is_silent(address, wants_name)
      return type(address) == "string" and not finish(host.answers(address, begin(), wants_name))
    end

    local timed, taught = setmetatable({}, { __mode = "k" }), {}

    -- A socket becomes one of another class when it connects or listens.
    local function teach(socket)
      local methods = type(socket) == "userdata" and getmetatable(socket).__index
      if not methods or taught[methods] then
        return socket
      end
      taught[methods] = true
      local set_time = methods.settimeout
      local function done(self, result, ...)
        teach(self)
        return teach(result), ...
      end
      for _, name in pairs { "accept", "connect", "listen", "receive", "receivefrom", "send", "sendto", "setpeername" } do
        local call = methods[name]
        methods[name] = call and function(self, ...)
          if timed[self] then
            return done(self, call(self, ...))
          end
          set_time(self, begin())
          return finish(done(self, call(self, ...)))
        end
      end
      for _, name in pairs { "bind", "connect", "setpeername", "setsockname" } do
        local call = methods[name]
        methods[name] = call and function(self, address, ...)
          if is_silent(address) then
            return nil, "timeout"
          end
          return call(self, address, ...)
        end
      end
      function methods.settimeout(self, ...)
        timed[self] = true
        return set_time(self, ...)
      end
      return socket
    end

    for _, name in pairs { "tcp", "tcp4", "tcp6", "udp", "udp4", "udp6" } do
      local make = core[name]
      core[name] = function(...)
        local socket, trouble = make(...)
        return teach(socket), trouble
      end
    end

    function core.connect(address, port, own_address, own_port, family)
      local socket, trouble = core[family == "inet" and "tcp4" or family == "inet6" and "tcp6" or "tcp"]()
      local ok = socket
      if ok and own_address then
        ok, trouble = socket:bind(own_address, own_port or 0)
      end
      if ok then
        ok, trouble = socket:connect(address, port)
      end
      if ok then
        return socket
      elseif socket then
        socket:close()
      end
      return nil, trouble
    end

    local select = core.select
    function core.select(readers, writers, seconds)
      if seconds then
        return select(readers, writers, seconds)
      end
      return finish(select(readers, writers, begin()))
    end

    for name, call in pairs(core.dns) do
      core.dns[name] = function(address, ...)
        if is_silent(address, name == "tohostname" or name == "getnameinfo") then
          return nil, "timeout"
        end
        return call(address, ...)
      end
    end
    return core
  end
end
