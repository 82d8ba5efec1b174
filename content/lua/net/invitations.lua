-- Invitations from friends, and requests to be let into the player's room. They are shown one at a time, so that nobody answers the wrong one.
require "net.match_request"
require "tables.modes"

local MAX_PENDING = 3

-- Seconds between the player's answer and the next dialog.
local NEXT_DIALOG_DELAY = 0.2

-- Invitations and requests that the player hasn't answered yet. The first is shown.
local pending = {}

-- is_busy: the game declines automatically, without asking the player.
local function decline(from, is_busy)
  Rpc.request("room.answer", { uuid = from, yes = false, busy = is_busy })
end

local show_next

-- Removes a player's invitation or request, and closes its dialog.
local function remove(from)
  for i, entry in ipairs(pending) do
    if entry.from == from then
      table.remove(pending, i)
      if entry.panel and entry.panel.gameObject then
        entry.panel:Close()
      end
      CS.Timers.ins:SetTimeoutSteady(NEXT_DIALOG_DELAY, show_next)
      return
    end
  end
end

function show_next()
  local entry = pending[1]
  if entry and not entry.panel then
    Panels.mark_next_unprompted()
    entry.panel = entry.open(function(is_yes)
      remove(entry.from)
      if is_yes then
        entry.on_accepted()
      else
        decline(entry.from)
      end
    end)
    -- So that players notice it while they fight or look elsewhere.
    CS.UISounds.Play("ui_bell")
  end
end

-- entry.open(on_answer) shows the dialog and returns its panel, which calls on_answer(is_yes).
local function add(entry)
  remove(entry.from)
  if #pending < MAX_PENDING then
    pending[#pending + 1] = entry
    show_next()
  else
    decline(entry.from, true)
  end
end

Events.add("lobby", "invite", function(invitation)
  -- Invitations only interrupt players in the town.
  if not Dialogs.is_in_hub() then
    decline(invitation.from, true)
    return
  end
  local description = "Shall we play?"
  for _, mode in ipairs(Modes) do
    description = mode.id == invitation.mode and mode.name or description
  end
  local level = Levels[invitation.level]
  if level then
    description = Translate(description) .. ": " .. Translate(level.name)
  end
  add {
    from = invitation.from, is_invitation = true,
    open = function(on_answer)
      local function on_no() on_answer(false) end
      return Dialogs.open {
        layer = Layer.Top, title = Translate("{0} invites you!", invitation.name), detail = description, yes = "Let's go", no = "Not now",
        on_yes = function() on_answer(true) end, on_no = on_no, on_dismiss = on_no,
      }
    end,
    on_accepted = function() Rooms.accept_invitation(invitation) end,
  }
end)

Events.add("lobby", "knock", function(guest)
  add {
    from = guest.uuid,
    open = function(on_answer) return Panels.open("UIPanelJoinRequest", Layer.Top, guest.name, on_answer) end,
    on_accepted = function()
      Rpc.request("room.answer", { uuid = guest.uuid, yes = true }, function(_, failure)
        if failure then
          ShowToast("{0} can't join.", guest.name)
        end
      end)
    end,
  }
end)

Events.add("lobby", "called", function(message) ShowToast("{0} has been invited.", message.name) end)
Events.add("lobby", "yes", function(message) ShowToast("{0} is coming!", message.name) end)

-- An invitation or request needs no answer any more. The message only has a name if a friend has withdrawn an invitation.
Events.add("lobby", "gone", function(message)
  remove(message.uuid)
  if message.name then
    ShowToast("{0} isn't waiting for you any more.", message.name)
  end
  Rooms.stop_waiting(message)
end)

-- The other player has declined ("said"), is busy, or there is no seat.
Events.add("lobby", "no", function(message)
  ShowToast(message.why == "said" and "{0} says: not now." or Rooms.refusals[message.why] or "{0} can't join.", message.name)
  Rooms.stop_waiting(message)
end)

-- Without a connection, answers can't be sent.
Events.add("Online", "DISCONNECTED", function()
  for i = #pending, 1, -1 do
    remove(pending[i].from)
  end
end)

-- When the player changes scenes, invitations are declined. Requests to join the room stay when its match begins, and are declined in the town.
Events.add("UI", "SceneOrMatchChanged", function()
  for i = #pending, 1, -1 do
    local from = pending[i].from
    if pending[i].is_invitation or Dialogs.is_in_hub() then
      remove(from)
      decline(from, true)
    end
  end
end)
