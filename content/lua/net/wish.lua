-- The player's request to meet others: one at a time, or none. A new request ends the last one, and so does going to another scene.
-- Each has a number that the server repeats, so that messages about earlier requests can be ignored.
require "net.rpc"

Wish = {}

-- The pending request, if any. Its text says for whom the player waits; it is shown on a bar as soon as the server has accepted the request.
local wish

-- The number of the last request, even if it is fulfilled.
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

-- Whether a message of the server still concerns the pending request, which it then ends. Messages without a number always count.
function Wish.take(news)
  local is_wanted = not news.wish or wish and news.wish == number
  if is_wanted then
    finish()
  end
  return is_wanted
end

-- Whether a message is about the latest request, even if that is fulfilled by now.
function Wish.is_newest(news)
  return news.wish == number
end

-- Cancels the request, so that nobody reserves a seat for the player.
function Wish.drop()
  if wish then
    finish()
    Rpc.ask("room.cancel", {})
  end
end

-- Asks for a seat and joins the room. If the player has to wait, text says for whom, and the seat is sent later. If there is none, otherwise(why) is called.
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

-- Says for whom the player waits. Names aren't broken at their spaces.
function Wish.name_awaited(names)
  local whole = {}
  for i, name in ipairs(names) do
    whole[i] = name:gsub(" ", "\u{A0}")
  end
  return Utils.GetLangWords("Waiting for {0}…", table.concat(whole, ", "))
end

-- Friends arrive one after the other. The server tells who is still missing, possibly before it answers the request itself.
Events.add("lobby", "waits", function(news)
  if wish and news.wish == number then
    wish.text = #news.names > 0 and Wish.name_awaited(news.names) or "Looking for players…"
    if wish.bar then
      wish.bar:Open(wish.text)
    end
  end
end)

-- After a match there is no reason to stay.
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
