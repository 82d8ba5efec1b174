-- The game runs this file first and calls NewsBoardCommand from then on. See README.md.
local json = require "cjson"
local board = require "nimbra.board"
local ask_news = require "nimbra.news"

local LuaInterface = com.kolvex.nimbra.LuaInterface

local PANEL = "News"

local function tell(kind, content)
  LuaInterface.LuaCallCSharp("game_dispatchEvent", json.encode { type = kind, content = content })
end

-- Returns the same mark for the same news, so that players who have seen them get no new red dot.
local function mark_of(text)
  local sum = 7
  for i = 1, #text do
    sum = (sum * 31 + text:byte(i)) % 2 ^ 31
  end
  return ("news %d"):format(sum)
end

local commands = {}

function commands.command_setGameConfig(game)
  board.place = EngineApi.GameObject.Find(game.uiRoot).transform
end

function commands.command_login(player)
  board.player = player.role_name
  tell("event_onready", PANEL)
  local link
  link = ask_news(function(text)
    EngineApi.Object.Destroy(link)
    if text and text ~= "" then
      tell("event_redPoint", { module = PANEL, redDot = mark_of(text) })
    end
  end)
end

function commands.command_show()
  board.open(function() tell("event_onclose", PANEL) end)
end

function commands.command_hide()
  board.close()
end

commands.command_logout = commands.command_hide

function NewsBoardCommand(name, argument)
  local command = commands[name]
  if command then
    command(argument and json.decode(argument))
  end
end

LuaInterface.luaCallback.funcName = "NewsBoardCommand"
return true
