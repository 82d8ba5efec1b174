-- Shows that the game waits for its server or for a map, but only if that takes a while. Several parts may wait at once, each with a name of its own;
-- without a name it is the connection to the server. The notice stays until nobody waits any more.
local PATIENCE = 1.5

local panel
-- Who is waiting, each with a unique value for when that began.
local waiting = {}

Events.add("ui", "wait", function(who)
  who = who or "server"
  local mark = {}
  waiting[who] = mark
  CS.Timers.ins:SetTimeoutSteady(PATIENCE, function()
    if waiting[who] == mark then
      panel = panel and panel.gameObject and panel or Panels.Open("UIPanelWait", Layer.Top)
      if who == "map" then
        panel:ShowCentered()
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
-- In another scene, the search for a lost server continues without a notice.
Events.add("Scene", "LOADED", function() hide() end)
