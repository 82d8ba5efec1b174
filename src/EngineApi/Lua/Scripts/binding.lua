-- How host types and objects look to scripts: their tables, metatables and members.
local host, border, has_new = ...
local bind = border.bind

local error, getmetatable, pairs, pcall, rawget, rawset = error, getmetatable, pairs, pcall, rawget, rawset
local setmetatable, tostring, type, unpack = setmetatable, tostring, type, unpack
local traceback = debug.traceback

local member, element, set_element, operate = host.member, host.element, host.set_element, host.operate

-- Operators are found by the operands' types. Lua compares two objects only if both have the same metamethod.
local operators = {
  __tostring = host.text,
  __len = host.length,
  __call = host.invoke,
}
for event, name in pairs {
  __add = "op_Addition", __sub = "op_Subtraction", __mul = "op_Multiply", __div = "op_Division", __mod = "op_Modulus",
  __unm = "op_UnaryNegation", __eq = "op_Equality", __lt = "op_LessThan", __le = "op_LessThanOrEqual", __concat = "concat",
} do
  operators[event] = function(a, b)
    return operate(name, a, b)
  end
end

-- Members are looked up in the host at their first use, and then cached. `on_type`: for the type's own table, not for its objects.
local function accessors(id, on_type)
  -- All objects can be converted to text, dates with a format: now:ToString("HH:mm").
  local functions, getters, setters = { ToString = has_new and host.text or nil }, {}, {}

  local function load_member(key)
    local call, get, set, results = member(id, key, on_type)
    functions[key] = call and bind(call, results)
    getters[key], setters[key] = get or nil, set and bind(set, 0) or nil
    return functions[key], getters[key], setters[key]
  end

  local read
  read = border.reader(getters, function(self, key)
    local call = functions[key]
    if call then
      return call
    end
    if type(key) == "number" and not on_type then
      return element(self, key)
    end
    local get, set
    call, get, set = load_member(key)
    if call then
      return call
    elseif get then
      return read(self, key)
    elseif set then
      error("property " .. key .. " is write only", 2)
    end
    error("Can not find " .. tostring(key), 2)
  end)

  -- The unused arguments keep LuaJIT from compiling this function separately (see border.lua).
  local function write(self, key, value, ...)
    local set = setters[key]
    if set then
      return set(self, value)
    end
    if type(key) == "number" and not on_type then
      return set_element(self, key, value)
    end
    local call, get
    call, get, set = load_member(key)
    if set then
      return set(self, value)
    elseif call then
      error("function " .. key .. " can't be replaced", 2)
    elseif get then
      error("property " .. key .. " is read only", 2)
    else
      error("can not find " .. tostring(key), 2)
    end
  end

  return read, write
end

-- The metatable of a type's objects.
local function instances(id)
  local metatable = { __gc = host.release, __metatable = false }
  for event, operator in pairs(operators) do
    metatable[event] = operator
  end
  metatable.__index, metatable.__newindex = accessors(id, false)
  return metatable
end

local constructors = {}

local function construct(id, ...)
  local make = constructors[id]
  if not make then
    local found, _, _, results = member(id, "constructor", true)
    if not found then
      error("Can't new this object", 0)
    end
    make = bind(found, results)
    constructors[id] = make
  end
  return make(...)
end

-- Checks the components of a new vector. Missing ones are 0.
local function check_numbers(...)
  local checked = { ... }
  for i = 1, 3 do
    local value = checked[i]
    if value == nil then
      checked[i] = 0
    elseif type(value) ~= "number" then
      error(("arg %d expect number, got %s"):format(i, type(value)), 3)
    end
  end
  return checked[1], checked[2], checked[3]
end

local function create_table(path)
  local at = _G
  for part in path:gmatch("[^.]+") do
    local next_table = rawget(at, part)
    if type(next_table) ~= "table" then
      next_table = {}
      rawset(at, part, next_table)
    end
    at = next_table
  end
  return at
end

-- Creates the table under which scripts know a type. Element 0 is the type's ID for the host.
local function declare(path, id)
  local class = create_table(path)
  rawset(class, 0, id)
  if has_new then
    rawset(class, "New", function(...)
      return construct(id, class, ...)
    end)
  end
  local read, write = accessors(id, true)
  setmetatable(class, {
    __index = read,
    __newindex = write,
    __call = function(...)
      return construct(id, ...)
    end,
    __tostring = function()
      return path
    end,
    __metatable = false,
  })
end

-- Vectors, rotations and colors: tables of numbers that can also be accessed by the fields' names. The most frequent operations are implemented here, the
-- others by the host type, whose members accept these tables.
local function value_type(path, id, fields)
  local class = path and create_table(path) or {}
  rawset(class, 0, id)
  local slots, size = {}, #fields
  for i = 1, size do
    slots[fields:sub(i, i)] = i
  end
  local read_host, write_host = accessors(id, false)
  local metatable = {}
  for event, operator in pairs(operators) do
    metatable[event] = operator
  end
  metatable.__len, metatable.__call = nil, nil

  function metatable.__index(self, key)
    local slot = slots[key]
    if slot then
      return self[slot]
    end
    return read_host(self, key)
  end

  function metatable.__newindex(self, key, value)
    local slot = slots[key]
    if slot then
      if type(value) ~= "number" then
        error(key .. " expect number, got " .. type(value), 2)
      end
      self[slot] = value
    else
      return write_host(self, key, value)
    end
  end

  local function are_same(a, b)
    return getmetatable(a) == metatable and getmetatable(b) == metatable
  end

  if size == 2 then
    function metatable.__add(a, b)
      return are_same(a, b) and setmetatable({ a[1] + b[1], a[2] + b[2] }, metatable) or operators.__add(a, b)
    end
    function metatable.__sub(a, b)
      return are_same(a, b) and setmetatable({ a[1] - b[1], a[2] - b[2] }, metatable) or operators.__sub(a, b)
    end
    function metatable.__unm(a) return setmetatable({ -a[1], -a[2] }, metatable) end
  elseif size == 3 then
    function metatable.__add(a, b)
      return are_same(a, b) and setmetatable({ a[1] + b[1], a[2] + b[2], a[3] + b[3] }, metatable) or operators.__add(a, b)
    end
    function metatable.__sub(a, b)
      return are_same(a, b) and setmetatable({ a[1] - b[1], a[2] - b[2], a[3] - b[3] }, metatable) or operators.__sub(a, b)
    end
    function metatable.__unm(a) return setmetatable({ -a[1], -a[2], -a[3] }, metatable) end
  end

  local read_static, write_static = accessors(id, true)
  local function make(...)
    return construct(id, class, ...)
  end
  if size == 2 then
    function make(x, y)
      if type(x) ~= "number" or type(y) ~= "number" then
        x, y = check_numbers(x, y)
      end
      return setmetatable({ x, y }, metatable)
    end
  elseif size == 3 then
    function make(x, y, z)
      if type(x) ~= "number" or type(y) ~= "number" or type(z) ~= "number" then
        x, y, z = check_numbers(x, y, z)
      end
      return setmetatable({ x, y, z }, metatable)
    end
  end
  rawset(class, "New", make)
  setmetatable(class, {
    __index = read_static,
    __newindex = write_static,
    __call = function(_, ...) return make(...) end,
    __tostring = function() return tostring(path) end,
    __metatable = false,
  })
  return metatable
end

-- Also iterates over the host's collections.
function _G.pairs(all)
  if type(all) == "userdata" then
    return host.next_entry, all:GetEnumerator()
  end
  return pairs(all)
end

local function trace(failure)
  if type(failure) ~= "string" then
    local ok, text = pcall(tostring, failure)
    failure = ok and tostring(text) or "script error"
  end
  return traceback(failure, 1)
end

return {
  instances = instances,
  declare = declare,
  value_type = value_type,
  create_table = create_table,
  trace = trace,
  -- For calls from the host with more arguments than always fit on the stack.
  spread = function(call, values, count)
    return (call(unpack(values, 1, count)))
  end,
  -- Not done by the host itself, since a script's metamethod may run and fail.
  get = function(from, key) return from[key] end,
  set = function(to, key, value) to[key] = value end,
}
