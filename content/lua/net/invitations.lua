-- Invitations from friends, and requests to be let into the player's room. They are shown one at a time, so that nobody answers the wrong one.
require "net.wish"
require "tables.modes"

local MOST = 3

-- Seconds between an answer and the next question, which appears without the player's doing.
local BREATH = 0.2

-- The first is on the screen.
local asked = {}

-- is_busy: the game refuses by itself, without asking its player.
local function refuse(from, is_busy)
  Rpc.request("room.answer", { uuid = from, yes = false, busy = is_busy })
end

local show

-- Removes a question and returns it; nil if there was none.
local function forget(from)
  for i, question in ipairs(asked) do
    if question.from == from then
      table.remove(asked, i)
      if question.panel and question.panel.gameObject then
        question.panel:Close()
      end
      CS.Timers.ins:SetTimeoutSteady(BREATH, show)
      return question
    end
  end
end

function show()
  local question = asked[1]
  if question and not question.panel then
    Panels.MarkNextUnprompted()
    question.panel = question.open(function(is_yes)
      forget(question.from)
      if is_yes then
        question.on_yes()
      else
        refuse(question.from)
      end
    end)
    -- So that players notice it while they fight or look elsewhere.
    CS.UISounds.Play("ui_bell")
  end
end

-- open(answer) shows the question and returns its panel; answer(is_yes) is called with the player's decision.
local function ask(question)
  forget(question.from)
  if #asked < MOST then
    asked[#asked + 1] = question
    show()
  else
    refuse(question.from, true)
  end
end

Events.add("lobby", "invite", function(call)
  -- Invitations don't interrupt a match.
  if not Dialogs.is_in_hub() then
    refuse(call.from, true)
    return
  end
  local game = "Shall we play?"
  for _, mode in ipairs(Modes) do
    game = mode.id == call.mode and mode.name or game
  end
  local level = Levels[call.level]
  if level then
    game = Utils.GetLangWords(game) .. ": " .. Utils.GetLangWords(level.name)
  end
  ask {
    from = call.from, is_call = true,
    open = function(answer)
      local function no() answer(false) end
      return Dialogs.open {
        layer = Layer.Top, title = Utils.GetLangWords("{0} invites you!", call.name), detail = game, yes = "Let's go", no = "Not now",
        on_yes = function() answer(true) end, on_no = no, on_dismiss = no,
      }
    end,
    on_yes = function() Rooms.accept_invitation(call) end,
  }
end)

Events.add("lobby", "knock", function(guest)
  ask {
    from = guest.uuid,
    open = function(answer) return Panels.Open("UIPanelKnock", Layer.Top, guest.name, answer) end,
    on_yes = function()
      Rpc.request("room.answer", { uuid = guest.uuid, yes = true }, function(_, failure)
        if failure then
          ShowToast("{0} can't join.", guest.name)
        end
      end)
    end,
  }
end)

Events.add("lobby", "called", function(news) ShowToast("{0} has been invited.", news.name) end)
Events.add("lobby", "yes", function(news) ShowToast("{0} is coming!", news.name) end)

-- The question is void. If the sender had been waiting for this player, the message contains their name.
Events.add("lobby", "gone", function(news)
  forget(news.uuid)
  if news.name then
    ShowToast("{0} isn't waiting for you any more.", news.name)
  end
  Rooms.handle_no_show(news)
end)

-- "Not now" is only shown if the player has refused. Otherwise they are elsewhere, or the room is full.
Events.add("lobby", "no", function(news)
  ShowToast(news.why == "said" and "{0} says: not now." or Rooms.refusals[news.why] or "{0} can't join.", news.name)
  Rooms.handle_no_show(news)
end)

-- Answers can't be sent any more.
Events.add("Online", "DISCONNECTED", function()
  for i = #asked, 1, -1 do
    forget(asked[i].from)
  end
end)

-- Leaving the place refuses invitations. Requests to be let in stay when the match of a room begins.
Events.add("UI", "ContextChanged", function()
  for i = #asked, 1, -1 do
    local from = asked[i].from
    if asked[i].is_call or Dialogs.is_in_hub() then
      forget(from)
      refuse(from, true)
    end
  end
end)
