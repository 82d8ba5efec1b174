-- Removes everything that could harm the host: access to files, processes, bytecode and the internals of the binding.
-- Runs first in every state; all later scripts have the same limits.
local host = ...

local error, pcall, rawget, rawset, select, type = error, pcall, rawget, rawset, select, type

-- JIT-compiled code can't be stopped from outside. So functions that may run forever are left to the interpreter, which counts its steps: those with an
-- open-ended loop (`while`, `repeat`, `goto`), and tail-recursive ones.
local inspect = require "jit.util"
local leave_to_interpreter = jit.off
local instruction, band = inspect.funcbc, bit.band
local OPEN_LOOP = band(instruction(loadstring "while true do end", 1), 0xff)

jit.attach(function(prototype)
  for index = 0, 1e9 do
    local code = instruction(prototype, index)
    if not code then
      return
    elseif band(code, 0xff) == OPEN_LOOP then
      return leave_to_interpreter(prototype)
    end
  end
end, "bc")

-- LuaJIT compiles a tail-recursive function as a loop after unrolling it this often. It never gets there, since it gives up after 15 such calls in a row.
-- (Never handle "trace" events instead: with a handler for them, LuaJIT ends the program when it can't compile a function that the host calls and that ends in
-- `return setmetatable(...)`.)
jit.opt.start "recunroll=16"

-- Some library functions call scripts through the native stack, which has no check of its own. A few hundred levels fit.
local DEEPEST = 160
local depth = 0

local function leave(ok, ...)
  depth = depth - 1
  if ok then
    return ...
  end
  error((...), 0)
end

local function nested(f)
  return function(...)
    if depth >= DEEPEST then
      error("stack overflow", 2)
    end
    depth = depth + 1
    return leave(pcall(f, ...))
  end
end

local gsub, deep_gsub = string.gsub, nested(string.gsub)
function string.gsub(text, pattern, replacement, limit)
  if type(replacement) == "string" then
    return gsub(text, pattern, replacement, limit)
  end
  return deep_gsub(text, pattern, replacement, limit)
end

-- In JIT-compiled code, a text this long would end the program, not only the script.
local rep = string.rep
function string.rep(text, times, between)
  if times * (#text + #(between or "")) > 0x10000000 then
    error("not enough memory", 2)
  end
  return rep(text, times, between)
end

local sort, deep_sort = table.sort, nested(table.sort)
function table.sort(list, before)
  if before then
    return deep_sort(list, before)
  end
  return sort(list)
end

local resume, create = coroutine.resume, coroutine.create
local function back(...)
  depth = depth - 1
  return ...
end

local function safe_resume(thread, ...)
  if depth >= DEEPEST then
    return false, "stack overflow"
  end
  depth = depth + 1
  return back(resume(thread, ...))
end

coroutine.resume = safe_resume

local function unwrap(ok, ...)
  if ok then
    return ...
  end
  error((...), 0)
end

function coroutine.wrap(f)
  local thread = create(f)
  return function(...)
    return unwrap(safe_resume(thread, ...))
  end
end

-- Only accepts source text: Lua doesn't verify bytecode.
local load_text = nested(load)

-- The hook that stops scripts is off while it raises its error, and stays off in two places: in a handler of that error, and after a function that supplies
-- source text to the compiler. A loop there would never be stopped. A coroutine that fails turns the hook on again.
local function with_hook(...)
  resume(create(error))
  return ...
end

function load(chunk, name, _, env)
  if env == nil then
    return with_hook(load_text(chunk, name, "t"))
  end
  return with_hook(load_text(chunk, name, "t", env))
end

function loadstring(text, name)
  return load(text, name)
end

-- A failing finalizer would end whatever happens to run at that moment, so it is caught and reported.
local proxy, metatable = newproxy, debug.getmetatable

local function guard(finalizer)
  return function(object)
    local ok, text = pcall(finalizer, object)
    if not ok then
      -- The report may also fail, for lack of memory or stack.
      pcall(host.report, text)
    end
  end
end

function newproxy(with)
  local object = proxy(with and true or false)
  if with then
    local real = metatable(object)
    real.__metatable = setmetatable({}, {
      __index = real,
      __newindex = function(_, key, value)
        rawset(real, key, key == "__gc" and value and guard(value) or value)
      end,
    })
  end
  return object
end

-- Scripts get a copy of a native object's metatable, without the finalizer, which they must not call.
local copies = setmetatable({}, { __mode = "k" })
local getmetatable = getmetatable
_G.getmetatable = function(value)
  local real = type(value) == "userdata" and metatable(value)
  if not real or rawget(real, "__metatable") ~= nil then
    return getmetatable(value)
  end
  if not copies[real] then
    local copy = {}
    for key, entry in next, real do
      copy[key] = key ~= "__gc" and entry or nil
    end
    copies[real] = copy
  end
  return copies[real]
end

-- A trace is often made when the stack is full. A finalizer that ran then would fail and need a trace of its own, which ends the program; so no garbage is
-- collected meanwhile.
local traceback, collect = debug.traceback, collectgarbage

local function traced(ok, ...)
  collect("restart")
  return ...
end

local function safe_traceback(first, second, third)
  collect("stop")
  if type(first) == "thread" then
    return traced(pcall(traceback, first, second, third or 0))
  end
  return traced(pcall(traceback, first, (second or 1) + 2))
end

-- Returns positions and names, but never the function itself: it could be a native one that scripts must not have.
local getinfo = debug.getinfo
local function safe_getinfo(at, what, third)
  local info
  if type(at) == "thread" then
    info = getinfo(at, what, third or "nSlu")
  else
    info = getinfo(type(at) == "number" and at + 1 or at, what or "nSlu")
  end
  if info then
    info.func, info.activelines = nil, nil
  end
  return info
end

-- Error handlers run on top of the failed function, and may be nested. Lua would call one that fails again for its own error, until the stack is full: so its
-- error becomes its result.
local function leave_handler(_, ...)
  depth = depth - 1
  return ...
end

local xpcall = xpcall
local function safe_xpcall(f, handler, ...)
  return xpcall(f, function(failure)
    with_hook()
    if depth >= DEEPEST then
      return "stack overflow"
    end
    depth = depth + 1
    return leave_handler(pcall(handler, failure))
  end, ...)
end

-- Modules: already loaded, made by the host, or a script.
local loaded, preload = {}, {}
local busy = {}

local function find(name)
  local make = rawget(preload, name)
  if make then
    return make
  end
  return host.load(name)
end

local function loaded_module(name, ok, result)
  if not ok then
    loaded[name] = nil
    error(result, 0)
  end
  if name == "lpeg" then
    -- Patterns can call scripts that match patterns.
    result.match = nested(result.match)
  end
  if result ~= nil then
    loaded[name] = result
  elseif loaded[name] == busy then
    loaded[name] = true
  end
  return loaded[name]
end

local deep_find = nested(function(name)
  return find(name)(name)
end)

function require(name)
  if type(name) ~= "string" then
    error("bad argument #1 to 'require' (string expected, got " .. type(name) .. ")", 2)
  end
  local known = loaded[name]
  if known == busy then
    error("loop or previous error loading module '" .. name .. "'", 2)
  end
  if known ~= nil then
    return known
  end
  loaded[name] = busy
  return loaded_module(name, pcall(deep_find, name))
end

package = { loaded = loaded, preload = preload }
debug = { traceback = safe_traceback, getinfo = safe_getinfo }
os = { time = os.time, clock = os.clock, date = os.date, difftime = os.difftime }
jit = { version = jit.version, os = jit.os, arch = jit.arch, status = jit.status }
io, dofile, loadfile, module, string.dump = nil, nil, nil, nil, nil

local concat, tostring = table.concat, tostring
function print(...)
  local parts = {}
  for i = 1, select("#", ...) do
    parts[i] = tostring((select(i, ...)))
  end
  host.log(concat(parts, "\t"))
end

for _, name in ipairs { "string", "table", "math", "coroutine", "bit", "debug", "os", "package" } do
  loaded[name] = _G[name]
end
loaded._G = _G

return { nested = nested, xpcall = safe_xpcall, metatable = metatable, check_time = host.check_time }
