Panel("UIPanelTeam2V2PreLoading", "UIPanelTeam1PreLoading")
