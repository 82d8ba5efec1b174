Panel "UIPanelLoading"
