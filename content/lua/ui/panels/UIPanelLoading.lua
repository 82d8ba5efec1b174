Panel("UIPanelLoading").goes_along = true
