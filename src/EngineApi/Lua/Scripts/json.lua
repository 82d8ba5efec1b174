-- JSON with whole numbers of 64 bits, which the native module would squeeze into a Lua number. They pass it as marked texts.
local host = ...

local find, gsub, match, rep = string.find, string.gsub, string.match, string.rep
local next, pcall, type = next, pcall, type

local MARK = "\1whole "
local LONG = rep("%d", 16)

local function read(value, ...)
  if type(value) == "string" then
    local digits = match(value, "^" .. MARK .. "(.*)")
    return digits and host.number(digits) or value, ...
  elseif type(value) == "table" then
    for key, entry in next, value do
      value[key] = read(entry)
    end
  end
  return value, ...
end

local function write(value)
  if type(value) == "table" then
    local copy = {}
    for key, entry in next, value do
      copy[host.digits(key) or key] = write(entry)
    end
    return copy
  end
  local digits = host.digits(value)
  return digits and MARK .. digits or value
end

local function keep_whole(json)
  local decode, encode, new = json.decode, json.encode, json.new

  function json.decode(text)
    if type(text) == "string" and find(text, LONG) then
      return read(decode(host.mark(text, MARK)))
    end
    return decode(text)
  end

  function json.encode(value)
    local ok, text, trouble = pcall(encode, value)
    if ok and text then
      return text
    elseif not find(ok and trouble or text, "userdata", 1, true) then
      return encode(value)
    end
    text, trouble = encode(write(value))
    return text and gsub(text, '"\\u0001whole (%-?%d+)"', "%1"), trouble
  end

  function json.new()
    return keep_whole(new())
  end

  return json
end

return function(open)
  return function(name)
    return keep_whole(open(name))
  end
end
