-- The player's match request: at most one at a time. A new request cancels the previous one, and so does a change of scene.
-- Each has an id, which the server repeats in its messages as wish, so that those about earlier requests can be ignored.
require "net.rpc"

MatchRequest = {}

-- The pending request, if any. Its text says for whom the player waits; a panel shows it as soon as the server has accepted the request.
local request

-- The id of the latest request, even if that has ended.
local last_id = 0

local function finish()
  Events.fire("ui", "hide_wait", "match_request")
  if request and request.panel and request.panel.gameObject then
    request.panel:Close()
  end
  request = nil
end

function MatchRequest.is_pending()
  return request ~= nil
end

-- Whether a message from the server is about the pending request, which it then ends. Messages without an id always count.
function MatchRequest.finish_if_current(message)
  local is_current = not message.wish or request and message.wish == last_id
  if is_current then
    finish()
  end
  return is_current
end

-- Whether a message is about the latest request, even if that has ended.
function MatchRequest.is_latest(message)
  return message.wish == last_id
end

-- Cancels the request, so that nobody reserves a seat for the player.
function MatchRequest.cancel()
  if request then
    finish()
    Rpc.request("room.cancel", {})
  end
end

-- Requests a seat and enters the room. If the player has to wait, text says for whom, and the seat is sent later. on_failed(reason): there is no seat.
function MatchRequest.send(method, body, text, on_failed)
  finish()
  last_id = last_id + 1
  body.wish = last_id
  local new_request = { text = text }
  request = new_request
  Events.fire("ui", "wait", "match_request")
  Rpc.request(method, body, function(answer, failure)
    if request ~= new_request then
      return
    end
    if answer and not answer.token then
      Events.fire("ui", "hide_wait", "match_request")
      request.panel = Panels.open("UIPanelMatching", Layer.Dialog, request.text)
      return
    end
    finish()
    if answer then
      Rooms.enter(answer)
    else
      on_failed(failure)
    end
  end)
end

-- Returns the text that says for whom the player waits. There is no line break within a name.
function MatchRequest.get_waiting_text(names)
  local unbroken_names = {}
  for i, name in ipairs(names) do
    unbroken_names[i] = name:gsub(" ", "\u{A0}")
  end
  return Translate("Waiting for {0}…", table.concat(unbroken_names, ", "))
end

-- Friends arrive one after the other. The server sends the names of those who are missing, possibly before its response to the request.
Events.add("lobby", "waits", function(message)
  if request and message.wish == last_id then
    request.text = #message.names > 0 and MatchRequest.get_waiting_text(message.names) or "Looking for players…"
    if request.panel then
      request.panel:Open(request.text)
    end
  end
end)

-- Returns to the town from a match that is over, or that the player has only entered for somebody who isn't coming.
function MatchRequest.leave_match()
  if EngineApi.SceneManager.activeScene.name == "GameLobby" then
    Events.fire("Game", "LEAVE_MATCH")
  end
end

function MatchRequest.cancel_and_leave()
  if request then
    MatchRequest.cancel()
    MatchRequest.leave_match()
  end
end

Events.add("Online", "DISCONNECTED", MatchRequest.cancel_and_leave)
Events.add("UI", "SceneOrMatchChanged", MatchRequest.cancel)
