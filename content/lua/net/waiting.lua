-- Shows a notice while the game waits for its server or for a map, but only if that takes a while. Several parts of the game may wait at once, each with a
-- reason of its own; the default is the connection to the server. The notice stays until nothing waits any more.
local SHOW_DELAY = 1.5

local panel
-- The current reasons to wait. Each has a unique value, so that the timer of an earlier wait for the same reason shows nothing.
local active = {}

Events.add("ui", "wait", function(reason)
  reason = reason or "server"
  local id = {}
  active[reason] = id
  CS.Timers.ins:SetTimeoutSteady(SHOW_DELAY, function()
    if active[reason] == id then
      panel = panel and panel.gameObject and panel or Panels.open("UIPanelWait", Layer.Top)
      -- Until the map has been downloaded, its scene is empty.
      if reason == "map" then
        panel:ShowCentered()
      end
    end
  end)
end)

local function hide(reason)
  active[reason or "server"] = nil
  if not next(active) and panel and panel.gameObject then
    panel:Close()
  end
end

Events.add("ui", "hide_wait", hide)
-- After a change of scene, the game reconnects without a notice.
Events.add("Scene", "LOADED", function() hide() end)
