-- Every call from a script to the host goes through here. A host operation answers its results, or false and a text; the text becomes an
-- error only on this side, where nothing but Lua is on the stack. After it comes true when it names a script's line already. Where there
-- may be several results, true comes before them.
local error = error

-- Errors begin with the calling script's line, if scripts want that.
local places = ...

-- Never true. The call behind it makes the frame of its function large, so that the host finds room for 50 values on Lua's stack
-- there, even if a finaliser happens to run. A script that recurses too deep gets its error here and not in the host.
local never = false

local function fail(text, placed)
  error(text, places and not placed and 3 or 0)
end

local function finish(ok, ...)
  if ok then
    return ...
  end
  fail(...)
end

-- `results`: 0 or 1 if there are always as many. Handing on a list takes longer.
local function bind(operation, results)
  if not results then
    return function(...)
      if never then
        never(nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil,
          nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil)
      end
      return finish(operation(...))
    end
  end
  local has_result = results == 1
  return function(...)
    if never then
      never(nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil,
        nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil)
    end
    local value, text, placed = operation(...)
    if text then
      fail(text, placed)
    elseif has_result then
      return value
    end
  end
end

-- The same for the reading of members, the most frequent call of all: `others` is asked for what is no known getter.
-- The dots keep LuaJIT from compiling the function by itself, once it was called often; loops that call it would be slower.
local function reader(getters, others)
  return function(self, key, ...)
    local get = getters[key]
    if get then
      if never then
        never(nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil,
          nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil)
      end
      local value, text, placed = get(self)
      if text then
        fail(text, placed)
      end
      return value
    end
    return others(self, key)
  end
end

return { bind = bind, reader = reader }
