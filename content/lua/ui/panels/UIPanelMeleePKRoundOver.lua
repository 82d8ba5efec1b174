Panel("UIPanelMeleePKRoundOver", "UIPanelMatchOver")
