-- Every call from a script to the host goes through here. A host operation returns its results, or false, an error text and whether the text already names a
-- script's line. The error is raised on this side, where only Lua code is on the stack. Operations with a variable number of results return true in front of them.
local error = error

-- Errors begin with the calling script's line, if scripts want that.
local adds_line = ...

-- Never true. The call that it guards makes the frame of its function large, so that the host finds room for 50 values on Lua's stack
-- there, even if a finalizer happens to run. A script that recurses too deep gets its error here and not in the host.
local never = false

local function fail(text, has_line)
  error(text, adds_line and not has_line and 3 or 0)
end

local function finish(ok, ...)
  if ok then
    return ...
  end
  fail(...)
end

-- `results`: 0 or 1 if their number is fixed. Passing on a variable number takes longer.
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
    local value, text, has_line = operation(...)
    if text then
      fail(text, has_line)
    elseif has_result then
      return value
    end
  end
end

-- Like `bind`, but for reading members, the most frequent call of all: `others` handles keys without a known getter.
-- The unused arguments (...) keep LuaJIT from compiling the function separately after many calls; loops that call it would be slower.
local function reader(getters, others)
  return function(self, key, ...)
    local get = getters[key]
    if get then
      if never then
        never(nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil,
          nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil, nil)
      end
      local value, text, has_line = get(self)
      if text then
        fail(text, has_line)
      end
      return value
    end
    return others(self, key)
  end
end

return { bind = bind, reader = reader }
