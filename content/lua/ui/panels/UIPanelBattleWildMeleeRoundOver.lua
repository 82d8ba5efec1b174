Panel("UIPanelBattleWildMeleeRoundOver", "UIPanelMatchOver")
