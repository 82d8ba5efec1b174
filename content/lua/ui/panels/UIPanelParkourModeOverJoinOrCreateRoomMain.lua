-- The end of a race in a room that a player has made. It is the same but for the rewards, which such a room has none of.
require "ui.panels.UIPanelParkourModeOverMain"

local Over = Result "UIPanelParkourModeOverJoinOrCreateRoomMain"

Over.Open = _PANEL_LIST.UIPanelParkourModeOverMain.Open
Over.AddRunner = _PANEL_LIST.UIPanelParkourModeOverMain.AddRunner
