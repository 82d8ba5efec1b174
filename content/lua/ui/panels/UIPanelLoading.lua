Panel("UIPanelLoading").is_persistent = true
