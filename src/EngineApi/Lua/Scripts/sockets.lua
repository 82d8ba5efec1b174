-- By default sockets block for ever, and the game with them. So each begins with a timeout, as if a script had set it.
local PATIENCE = 3

local getmetatable, pairs = getmetatable, pairs

local function limit(socket, ...)
  if socket then
    socket:settimeout(PATIENCE)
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

    -- Who accepts makes a socket too. Only one that listens shows its methods.
    local door = core.tcp4()
    door:bind("127.0.0.1", 0)
    door:listen()
    local methods = getmetatable(door).__index
    methods.accept = limited(methods.accept)
    door:close()

    -- The native one blocks before a script could set a timeout.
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
      return select(readers, writers, seconds or PATIENCE)
    end
    return core
  end
end
