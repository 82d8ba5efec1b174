-- The game runs this file first and calls NewsBoardCommand from then on. See README.md.
local json = require "cjson"
local board = require "nimbra.board"
local ask_news = require "nimbra.news"

local LuaInterface = com.kolvex.nimbra.LuaInterface

local PANEL = "News"

local function send_to_game(kind, content)
  LuaInterface.LuaCallCSharp("game_dispatchEvent", json.encode { type = kind, content = content })
end

-- Returns the same value for the same news, so that players who have seen them get no new red dot.
local function get_red_dot_value(text)
  local sum = 7
  for i = 1, #text do
    sum = (sum * 31 + text:byte(i)) % 2 ^ 31
  end
  return ("news %d"):format(sum)
end

local commands = {}

function commands.command_setGameConfig(game)
  board.parent = EngineApi.GameObject.Find(game.uiRoot).transform
end

function commands.command_login(player)
  board.player = player.role_name
  send_to_game("event_onready", PANEL)
  local connection
  connection = ask_news(function(text)
    EngineApi.Object.Destroy(connection)
    if text and text ~= "" then
      send_to_game("event_redPoint", { module = PANEL, redDot = get_red_dot_value(text) })
    end
  end)
end

function commands.command_show()
  board.open(function() send_to_game("event_onclose", PANEL) end)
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
