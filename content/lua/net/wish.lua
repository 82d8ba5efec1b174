-- What the player wants of others: one thing at a time, or nothing. A new wish ends the one before, and so does going anywhere.
-- Each has a number that travels with it, so what comes for an older one is nothing to the game.
require "net.rpc"

Wish = {}

-- What the player waits for, if anything: text says for whom, on a bar as soon as the server has heard the wish.
local wish

-- That of the last wish, also when it has come true.
local number = 0

local function finish()
  Events.fire("ui", "hide_wait", "wish")
  if wish and wish.bar and wish.bar.gameObject then
    wish.bar:Close()
  end
  wish = nil
end

function Wish.waits()
  return wish ~= nil
end

-- Whether something that the server says is still wanted. Then it is the end of the wish. Not everything comes of one.
function Wish.take(news)
  local is_wanted = not news.wish or wish and news.wish == number
  if is_wanted then
    finish()
  end
  return is_wanted
end

-- Whether something is about what the player has wanted last, also when they have a place by then.
function Wish.is_newest(news)
  return news.wish == number
end

-- Nobody needs to keep a place for the player any more.
function Wish.drop()
  if wish then
    finish()
    Rpc.ask("room.cancel", {})
  end
end

-- Asks for a seat and goes there. Where one has to wait for it, text says for whom, and it comes as a push. Where there is none, otherwise(why) goes on.
function Wish.ask(method, body, text, otherwise)
  finish()
  number = number + 1
  body.wish = number
  local this = { text = text }
  wish = this
  Events.fire("ui", "wait", "wish")
  Rpc.ask(method, body, function(answer, failure)
    if wish ~= this then
      return
    end
    if answer and not answer.token then
      Events.fire("ui", "hide_wait", "wish")
      wish.bar = Panels.Open("UIPanelMatching", Layer.Dialog, wish.text)
      return
    end
    finish()
    if answer then
      Rooms.enter(answer)
    else
      otherwise(failure)
    end
  end)
end

-- Says for whom the player waits. No name is broken in two.
function Wish.name_awaited(names)
  local whole = {}
  for i, name in ipairs(names) do
    whole[i] = name:gsub(" ", "\u{A0}")
  end
  return Utils.GetLangWords("Waiting for {0}…", table.concat(whole, ", "))
end

-- Friends come one after the other. The server knows who is still missing, and may say so before its answer is here.
Events.add("lobby", "waits", function(news)
  if wish and news.wish == number then
    wish.text = #news.names > 0 and Wish.name_awaited(news.names) or "Looking for players…"
    if wish.bar then
      wish.bar:Open(wish.text)
    end
  end
end)

-- After a match there is nothing to stay for.
function Wish.go_home()
  if EngineApi.SceneManager.activeScene.name == "GameLobby" then
    Events.fire("Game", "LEAVE_MATCH")
  end
end

function Wish.cancel()
  if wish then
    Wish.drop()
    Wish.go_home()
  end
end

Events.add("Online", "LEFT", Wish.cancel)
Events.add("UI", "PlaceLeft", Wish.drop)
