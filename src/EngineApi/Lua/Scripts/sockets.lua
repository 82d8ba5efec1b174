-- By default, sockets block forever, and the game with them. So each begins with a timeout, as if a script had set it.
local DEFAULT_TIMEOUT = 3

local getmetatable, pairs = getmetatable, pairs

local function limit(socket, ...)
  if socket then
    socket:settimeout(DEFAULT_TIMEOUT)
  end
  return socket, ...
end

local function limited(make)
  return function(...)
    return limit(make(...))
  end
end

return function(open)
  return function(name)
    local core = open(name)
    for _, kind in pairs { "tcp", "tcp4", "tcp6", "udp", "udp4", "udp6" } do
      core[kind] = limited(core[kind])
    end

    -- `accept` also creates a socket. Only a listening socket gives access to that method.
    local listener = core.tcp4()
    listener:bind("127.0.0.1", 0)
    listener:listen()
    local methods = getmetatable(listener).__index
    methods.accept = limited(methods.accept)
    listener:close()

    -- The native function blocks before a script could set a timeout.
    function core.connect(address, port, own_address, own_port, family)
      local socket, message = core[family == "inet" and "tcp4" or family == "inet6" and "tcp6" or "tcp"]()
      local ok = socket
      if ok and own_address then
        ok, message = socket:bind(own_address, own_port or 0)
      end
      if ok then
        ok, message = socket:connect(address, port)
      end
      if ok then
        return socket
      elseif socket then
        socket:close()
      end
      return nil, message
    end

    local select = core.select
    function core.select(readers, writers, seconds)
      return select(readers, writers, seconds or DEFAULT_TIMEOUT)
    end
    return core
  end
end
