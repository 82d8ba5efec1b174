-- Tells that the game waits for its server or for a map, but only when that takes a while.
local PATIENCE = 1.5

local panel
-- Counts the beginnings and ends: whoever looks at the clock later sees whether something has changed.
local turn = 0

Events.add("ui", "wait", function()
  turn = turn + 1
  local mine = turn
  CS.Timers.ins:SetTimeoutSteady(PATIENCE, function()
    if turn == mine and not (panel and panel.gameObject) then
      panel = Panels.Open("UIPanelWait", Layer.Top)
    end
  end)
end)

local function hide()
  turn = turn + 1
  if panel and panel.gameObject then
    panel:Close()
  end
end

Events.add("ui", "hide_wait", hide)
-- Whoever waited in another place waits no more.
Events.add("Scene", "LOADED", hide)
