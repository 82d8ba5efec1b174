-- Each text is written in the code in English or in Chinese; the table of the other language has its translation.
--   Utils.GetLangWords("{0} rivals", 3)    the text in the player's language; values replace {0}, {1}...
local Preferences = EngineApi.Preferences

local KEPT = "language"

Languages = { "English", "Chinese" }

local tables = {}
for _, name in ipairs(Languages) do
  tables[name] = require("languages." .. name)
end

local function machines()
  return EngineApi.Application.systemLanguage:find("Chinese", 1, true) and "Chinese" or "English"
end

function Languages.Current()
  local kept = Preferences.GetString(KEPT, "")
  return tables[kept] and kept or machines()
end

local words = tables[Languages.Current()]

-- All texts on the screen change at once; code that writes texts itself listens to ("Game", "LANGUAGE").
function Languages.Choose(name)
  words = tables[name]
  Preferences.SetString(KEPT, name)
  CS.Language.HasChanged()
  Events.fire("Game", "LANGUAGE")
end

Utils = Utils or {}

function Utils.GetLangWords(key, ...)
  local text = words[key] or key
  if select("#", ...) == 0 then
    return text
  end
  local values = { ... }
  return (text:gsub("{(%d)}", function(number) return CS.Language.Apart(tostring(values[number + 1])) end))
end

-- Formats seconds as on all clocks: "0:28".
function Utils.FormatClock(seconds)
  return ("%d:%02d"):format(math.floor(seconds / 60), math.floor(seconds % 60))
end
