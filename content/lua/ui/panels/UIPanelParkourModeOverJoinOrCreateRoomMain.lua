Panel("UIPanelParkourModeOverJoinOrCreateRoomMain", "UIPanelMatchOver")
