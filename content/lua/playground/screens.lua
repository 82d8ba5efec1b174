-- Shows the screens one after the other, as in the game, but without a match behind them.
local function start()
  Panels.open("UIPanelStart", Layer.Screen)
end

Events.add("Game", "GO_TO_HUB", function()
  Panels.open("UIPanelModes", Layer.Screen)
end)

Events.add("Game", "MODE_MENU_CLOSED", start)

Events.add("Game", "START_MATCH", function(mode, level)
  Loading.load_scene("screens", function()
    ShowToast("Here mode " .. mode .. " would begin, on level " .. level)
    start()
  end)
end)

start()
