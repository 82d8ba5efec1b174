-- The player's request to meet others: one at a time, or none. A new request ends the last one, and so does going to another scene.
-- Each has a number that the server repeats, so that messages about earlier requests can be ignored.
require "net.rpc"

MatchRequest = {}

-- The pending request, if any. Its text says for whom the player waits; it is shown on a bar as soon as the server has accepted the request.
local wish

-- The number of the last request, even if it is fulfilled.
local number = 0

local function finish()
  Events.fire("ui", "hide_wait", "match request")
  if wish and wish.bar and wish.bar.gameObject then
    wish.bar:Close()
  end
  wish = nil
end

function MatchRequest.is_pending()
  return wish ~= nil
end

-- Whether a message of the server still concerns the pending request, which it then ends. Messages without a number always count.
function MatchRequest.finish_if_current(news)
  local is_wanted = not news.wish or wish and news.wish == number
  if is_wanted then
    finish()
  end
  return is_wanted
end

-- Whether a message is about the latest request, even if that is fulfilled by now.
function MatchRequest.is_latest(news)
  return news.wish == number
end

-- Cancels the request, so that nobody reserves a seat for the player.
function MatchRequest.cancel()
  if wish then
    finish()
    Rpc.request("room.cancel", {})
  end
end

-- Asks for a seat and joins the room. If the player has to wait, text says for whom, and the seat is sent later. If there is none, otherwise(why) is called.
function MatchRequest.send(method, body, text, otherwise)
  finish()
  number = number + 1
  body.wish = number
  local this = { text = text }
  wish = this
  Events.fire("ui", "wait", "match request")
  Rpc.request(method, body, function(answer, failure)
    if wish ~= this then
      return
    end
    if answer and not answer.token then
      Events.fire("ui", "hide_wait", "match request")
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
function MatchRequest.get_waiting_text(names)
  local whole = {}
  for i, name in ipairs(names) do
    whole[i] = name:gsub(" ", "\u{A0}")
  end
  return Utils.GetLangWords("Waiting for {0}…", table.concat(whole, ", "))
end

-- Friends arrive one after the other. The server tells who is still missing, possibly before it answers the request itself.
Events.add("lobby", "waits", function(news)
  if wish and news.wish == number then
    wish.text = #news.names > 0 and MatchRequest.get_waiting_text(news.names) or "Looking for players…"
    if wish.bar then
      wish.bar:Open(wish.text)
    end
  end
end)

-- After a match there is no reason to stay.
function MatchRequest.leave_match()
  if EngineApi.SceneManager.activeScene.name == "GameLobby" then
    Events.fire("Game", "LEAVE_MATCH")
  end
end

function MatchRequest.cancel_and_leave()
  if wish then
    MatchRequest.cancel()
    MatchRequest.leave_match()
  end
end

Events.add("Online", "DISCONNECTED", MatchRequest.cancel_and_leave)
Events.add("UI", "ContextChanged", MatchRequest.cancel)
