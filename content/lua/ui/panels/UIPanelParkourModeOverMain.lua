Panel("UIPanelParkourModeOverMain", "UIPanelMatchOver")
