-- Texts in the code are in English or in Chinese, and are the keys of their translations in the table of the other language.
--   Translate("{0} rivals", 3)    the text in the player's language; values replace {0}, {1}...
local Preferences = EngineApi.Preferences

local LANGUAGE_KEY = "language"

Languages = { "English", "Chinese" }

local all_translations = {}
for _, name in ipairs(Languages) do
  all_translations[name] = require("languages." .. name)
end

local function get_system_language()
  return EngineApi.Application.systemLanguage:find("Chinese", 1, true) and "Chinese" or "English"
end

function Languages.current()
  local saved = Preferences.GetString(LANGUAGE_KEY, "")
  return all_translations[saved] and saved or get_system_language()
end

local translations = all_translations[Languages.current()]

-- Most texts on the screen are updated automatically. Code that sets translated texts itself listens to ("Game", "LANGUAGE").
function Languages.choose(name)
  translations = all_translations[name]
  Preferences.SetString(LANGUAGE_KEY, name)
  CS.Language.UpdateTexts()
  Events.fire("Game", "LANGUAGE")
end

function Translate(text, ...)
  local translation = translations[text] or text
  if select("#", ...) == 0 then
    return translation
  end
  local values = { ... }
  return (translation:gsub("{(%d)}", function(number) return CS.Language.Isolate(tostring(values[number + 1])) end))
end

-- The game's C# code calls Translate by this name.
Utils = Utils or {}
Utils.GetLangWords = Translate

-- Formats seconds as on all clocks: "0:28".
function Utils.format_clock(seconds)
  return ("%d:%02d"):format(math.floor(seconds / 60), math.floor(seconds % 60))
end
