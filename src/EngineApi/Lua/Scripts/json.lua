-- JSON with all digits of integers. The native module writes only 14 digits, and can't read integers that don't fit into a Lua number, so it gets these as
-- marked strings.
local host, keeps_wide = ...

local find, format, gsub, match, rep = string.find, string.format, string.gsub, string.match, string.rep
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

local function digits_of(value)
  if type(value) == "userdata" then
    return host.digits(value)
  end
  return type(value) == "number" and value % 1 == 0 and value > -1e19 and value < 1e19 and format("%.0f", value) or nil
end

local function write(value)
  if type(value) == "table" then
    local copy = {}
    for key, entry in next, value do
      copy[type(key) == "userdata" and host.digits(key) or key] = write(entry)
    end
    return copy
  end
  local digits = digits_of(value)
  return digits and MARK .. digits or value
end

local function keep_whole(json)
  local decode, encode, new = json.decode, json.encode, json.new

  function json.decode(text)
    if keeps_wide and type(text) == "string" and find(text, LONG) then
      return read(decode(host.mark(text, MARK)))
    end
    return decode(text)
  end

  function json.encode(value)
    local ok, text, message = pcall(encode, value)
    if ok and text and not find(text, "e+1", 1, true) then
      return text
    elseif not (ok and text) and not find(ok and message or text, "userdata", 1, true) then
      return encode(value)
    end
    text, message = encode(write(value))
    return text and gsub(text, '"\\u0001whole (%-?%d+)"', "%1"), message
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
