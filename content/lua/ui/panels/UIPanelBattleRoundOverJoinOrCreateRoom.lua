Panel("UIPanelBattleRoundOverJoinOrCreateRoom", "UIPanelMatchOver")
