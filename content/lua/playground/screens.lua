Panels.Open("UIPanelModes", Layer.Screen)
