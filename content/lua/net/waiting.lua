-- Tells that the game waits for its server or for a map, but only when that takes a while. Several may wait at once: each begins and ends under a
-- name of its own, and the link to the server under none. The notice stays until nobody waits.
local PATIENCE = 1.5

local panel
-- Who waits, each with the mark of when that began.
local waiting = {}

Events.add("ui", "wait", function(who)
  who = who or "server"
  local mark = {}
  waiting[who] = mark
  CS.Timers.ins:SetTimeoutSteady(PATIENCE, function()
    if waiting[who] == mark then
      panel = panel and panel.gameObject and panel or Panels.Open("UIPanelWait", Layer.Top)
      if who == "map" then
        panel:ShowAlone()
      end
    end
  end)
end)

local function hide(who)
  waiting[who or "server"] = nil
  if not next(waiting) and panel and panel.gameObject then
    panel:Close()
  end
end

Events.add("ui", "hide_wait", hide)
-- A lost server is looked for quietly once one is elsewhere.
Events.add("Scene", "LOADED", function() hide() end)
