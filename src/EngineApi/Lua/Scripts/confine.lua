-- The sandbox for plug-ins: removes all globals and adds the listed ones in new tables. Nothing that remains gives access to functions that aren't listed.
local safety, list, types, host_modules = ...

local error, pairs, rawget, select, type = error, pairs, rawget, select, type
local _G, package = _G, package

-- These two functions also call scripts through the native stack (see safety.lua).
string.format = safety.nested(string.format)
xpcall = safety.xpcall

-- The time is checked after a number of steps. A few library functions take as long as thousands of steps, so they check it themselves.
local check_time = safety.check_time
local function with_time_check(f)
  return function(...)
    check_time()
    return f(...)
  end
end

table.concat, table.maxn, os.date = with_time_check(table.concat), with_time_check(table.maxn), with_time_check(os.date)

-- The compiler takes hours for some source texts, and can't be stopped. So it gets them in pieces, with time checks in between.
local PIECE = 500
local compile, sub = load, string.sub
function load(chunk, name, mode, env)
  local text, at = type(chunk) == "string" and chunk or "", 1
  return compile(function()
    if at > #text and type(chunk) == "function" then
      text, at = chunk() or "", 1
    elseif at > 1 and at <= #text then
      check_time()
    end
    at = at + PIECE
    return sub(text, at - PIECE, at - 1)
  end, name or type(chunk) == "string" and chunk or nil, mode, env)
end

function loadstring(text, name)
  return load(text, name)
end

local checked_load = load

local LONG = 1000
local to_number = tonumber
for _, name in pairs { "insert", "remove" } do
  local change = table[name]
  table[name] = function(list, ...)
    if type(list) == "table" and #list > LONG then
      check_time()
    end
    -- The native function moves all elements from the position to the end, even missing ones. It takes positions beyond 32 bits as the lowest one.
    if select("#", ...) == 2 then
      local at = to_number((...)) or 1
      if not (at >= 1 and at < 2 ^ 31) then
        error("position out of bounds", 2)
      end
    end
    return change(list, ...)
  end
end

function tonumber(value, ...)
  if type(value) == "string" and #value > LONG then
    check_time()
  end
  return to_number(value, ...)
end

local collect = collectgarbage
function collectgarbage(what)
  check_time()
  if what ~= nil and what ~= "collect" and what ~= "count" then
    error("only 'collect' and 'count' are supported", 2)
  end
  return collect(what)
end

local globals, modules = {}, {}
for line in list:gmatch "[^\n]+" do
  local kind, library, names = line:match "^(%l*) ?([%w.]*): (.*)$"
  if kind == "require" then
    modules[library] = {}
  elseif kind and kind ~= "" then
    library, globals[kind] = kind, {}
  end
  if kind then
    -- Native modules allocate memory that isn't counted, so only the host's own modules are available.
    local from = kind == "require" and host_modules[library] or kind == "" and _G or rawget(_G, library)
    local to = kind == "require" and modules[library] or kind == "" and globals or globals[library]
    for name in names:gmatch "%S+" do
      local found = from[name]
      if found == nil then
        error("there is no " .. library .. " " .. name)
      end
      to[name] = found
    end
  end
end
for name in types:gmatch "%S+" do
  globals[name] = rawget(_G, name)
end

local string_metatable = safety.metatable("")
string_metatable.__index, string_metatable.__metatable = globals.string, false

local loaded, preload = package.loaded, package.preload
for _, library in pairs { "string", "table", "math", "coroutine", "bit", "debug", "os", "jit" } do
  local old = rawget(_G, library)
  for name in pairs(old) do
    old[name] = nil
  end
end
for _, emptied in pairs { loaded, preload, _G } do
  for name in pairs(emptied) do
    emptied[name] = nil
  end
end
for name, value in pairs(globals) do
  _G[name] = value
  if type(value) == "table" and not types:find(name, 1, true) then
    loaded[name] = value
  end
end
_G._G = _G
for name, module in pairs(modules) do
  loaded[name] = module
end

-- The host also compiles the plug-ins' scripts with this function.
return { load = checked_load }
