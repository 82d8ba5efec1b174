Panel "UIPanelWait"
