-- Some patterns take hours in native code, which can't be interrupted. Those that might are matched here in Lua, which can.
local find, match, gmatch, gsub = string.find, string.match, string.gmatch, string.gsub
local sub, error, tonumber, type, tostring, unpack = string.sub, error, tonumber, type, tostring, unpack

local concat, huge, max = table.concat, math.huge, math.max

-- The most steps that a native function may take in the worst case.
local MAX_STEPS = 2e6

-- Each repetition may scan the whole text, and so may the search for the start of the match.
local function is_quick(text, pattern)
  if type(text) ~= "string" or type(pattern) ~= "string" then
    return true
  end
  local _, repeats = gsub(pattern, "[%*%+%-%?]", "")
  local _, jumps = gsub(pattern, "%%[b%d]", "")
  local starts = sub(pattern, 1, 1) == "^" and 0 or 1
  return (#text + 1) ^ (repeats + jumps + starts) * max(1, #pattern / 32) <= MAX_STEPS
end

-- Returns the index behind the single pattern item that starts at `at`.
local function item_end(pattern, at)
  local first = sub(pattern, at, at)
  if first == "%" then
    return at + 2
  elseif first ~= "[" then
    return at + 1
  end
  at = at + (sub(pattern, at + 1, at + 1) == "^" and 2 or 1)
  repeat
    if at > #pattern then
      error("malformed pattern (missing ']')", 0)
    end
    at = at + (sub(pattern, at, at) == "%" and 2 or 1)
  until sub(pattern, at, at) == "]"
  return at + 1
end

local function fits(text, i, item)
  return i <= #text and find(sub(text, i, i), "^" .. item .. "$") ~= nil
end

-- Returns the index behind the match, or nil. Captures are { from, to }, or { from, "position" } for "()"; an open one has no end yet.
local function try(text, i, pattern, p, captures)
  while p <= #pattern do
    local first, second = sub(pattern, p, p), sub(pattern, p + 1, p + 1)
    if first == "(" then
      local is_position = second == ")"
      captures[#captures + 1] = { i, is_position and "position" or nil }
      local last = try(text, i, pattern, p + (is_position and 2 or 1), captures)
      if not last then
        captures[#captures] = nil
      end
      return last
    elseif first == ")" then
      local open = #captures
      while open > 0 and captures[open][2] do
        open = open - 1
      end
      if open == 0 then
        error("invalid pattern capture", 0)
      end
      captures[open][2] = i - 1
      local last = try(text, i, pattern, p + 1, captures)
      if not last then
        captures[open][2] = nil
      end
      return last
    elseif first == "$" and p == #pattern then
      return i == #text + 1 and i or nil
    elseif first == "%" and (second == "b" or second == "f") then
      -- These two don't repeat, so the native function is quick.
      local item = second == "b" and sub(pattern, p, p + 3) or sub(pattern, p, item_end(pattern, p + 2) - 1)
      local from, to = find(text, item, i)
      if from ~= i then
        return nil
      end
      i, p = to + 1, p + #item
    elseif first == "%" and tonumber(second) then
      local known = captures[tonumber(second)]
      local same = known and sub(text, known[1], known[2]) or error("invalid capture index", 0)
      if sub(text, i, i + #same - 1) ~= same then
        return nil
      end
      i, p = i + #same, p + 2
    else
      local stop = item_end(pattern, p)
      local item, mode = sub(pattern, p, stop - 1), sub(pattern, stop, stop)
      if mode == "*" or mode == "+" then
        local last = i
        while fits(text, last, item) do
          last = last + 1
        end
        for at = last, mode == "+" and i + 1 or i, -1 do
          local found = try(text, at, pattern, stop + 1, captures)
          if found then
            return found
          end
        end
        return nil
      elseif mode == "-" then
        while true do
          local found = try(text, i, pattern, stop + 1, captures)
          if found then
            return found
          elseif not fits(text, i, item) then
            return nil
          end
          i = i + 1
        end
      elseif mode == "?" then
        local found = fits(text, i, item) and try(text, i + 1, pattern, stop + 1, captures)
        if found then
          return found
        end
        p = stop + 1
      elseif fits(text, i, item) then
        i, p = i + 1, stop
      else
        return nil
      end
    end
  end
  return i
end

local function values(text, captures, from, to)
  local list = {}
  for i = 1, #captures do
    local capture = captures[i]
    list[i] = capture[2] == "position" and capture[1] or sub(text, capture[1], capture[2])
  end
  if #list == 0 and from then
    list[1] = sub(text, from, to)
  end
  return list
end

-- Returns the indices of the first and last character of the next match, and its captures.
local function search(text, pattern, from)
  local is_anchored = sub(pattern, 1, 1) == "^"
  for i = from, is_anchored and from or #text + 1 do
    local captures = {}
    local last = try(text, i, pattern, is_anchored and 2 or 1, captures)
    if last then
      return i, last - 1, captures
    end
  end
end

local function start(text, from)
  from = from or 1
  return from < 0 and max(1, #text + from + 1) or max(1, from)
end

function string.find(text, pattern, from, is_plain)
  if is_plain and #text * #pattern > 1e7 then
    error("the texts are too long to search one in the other", 2)
  end
  if is_plain or is_quick(text, pattern) then
    return find(text, pattern, from, is_plain)
  end
  local first, last, captures = search(text, pattern, start(text, from))
  if first then
    return first, last, unpack(values(text, captures))
  end
end

function string.match(text, pattern, from)
  if is_quick(text, pattern) then
    return match(text, pattern, from)
  end
  local first, last, captures = search(text, pattern, start(text, from))
  if first then
    return unpack(values(text, captures, first, last))
  end
end

function string.gmatch(text, pattern)
  if is_quick(text, pattern) then
    return gmatch(text, pattern)
  end
  local at = 1
  return function()
    local first, last, captures = search(text, pattern, at)
    if first and at <= #text + 1 then
      at = last < first and first + 1 or last + 1
      return unpack(values(text, captures, first, last))
    end
  end
end

function string.gsub(text, pattern, by, limit)
  if is_quick(text, pattern) then
    return gsub(text, pattern, by, limit)
  end
  local parts, at, count = {}, 1, 0
  while at <= #text + 1 and count < (limit or huge) do
    local first, last, captures = search(text, pattern, at)
    if not first then
      break
    end
    count = count + 1
    local whole, list = sub(text, first, last), values(text, captures, first, last)
    local new
    if type(by) == "string" then
      new = gsub(by, "%%(.)", function(char)
        return char == "0" and whole or tonumber(char) and tostring(list[tonumber(char)]) or char
      end)
    elseif type(by) == "table" then
      new = by[list[1]]
    else
      new = by(unpack(list))
    end
    parts[#parts + 1] = sub(text, at, first - 1)
    parts[#parts + 1] = new and tostring(new) or whole
    if last < first then
      parts[#parts + 1] = sub(text, first, first)
      at = first + 1
    else
      at = last + 1
    end
    if sub(pattern, 1, 1) == "^" then
      break
    end
  end
  parts[#parts + 1] = sub(text, at)
  return concat(parts), count
end

string.gfind = nil

-- Sorting a specially made list can take hours in native code. A comparison function in Lua lets the time limit stop it.
local sort = table.sort
local function is_less(a, b) return a < b end

function table.sort(list, before)
  return sort(list, before or #list > 1000 and is_less or nil)
end
