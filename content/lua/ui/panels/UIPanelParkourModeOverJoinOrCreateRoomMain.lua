-- Such a room has no rewards, and the host tells of none.
Panel("UIPanelParkourModeOverJoinOrCreateRoomMain", "UIPanelParkourModeOverMain")
