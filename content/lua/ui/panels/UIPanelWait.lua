local Wait = Panel "UIPanelWait"

Wait.goes_along = true

-- Without a map there is nothing else to look at.
function Wait:ShowAlone()
  local note, middle = self:Get("Note").transform, EngineApi.Vector2.New(0.5, 0.5)
  note.anchorMin, note.anchorMax, note.pivot = middle, middle, middle
  note.anchoredPosition = EngineApi.Vector2.zero
  note.localScale = EngineApi.Vector3.New(1.5, 1.5, 1)
end
