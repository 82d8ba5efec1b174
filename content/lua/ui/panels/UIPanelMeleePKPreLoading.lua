Panel("UIPanelMeleePKPreLoading", "UIPanelTeam1PreLoading")
