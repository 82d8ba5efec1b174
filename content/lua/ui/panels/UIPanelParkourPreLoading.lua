Panel("UIPanelParkourPreLoading", "UIPanelTeam1PreLoading")
