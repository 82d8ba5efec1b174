local Wait = Panel "UIPanelWait"

Wait.is_persistent = true

-- While a map is being downloaded there is nothing else to see, so the notice is large and in the middle.
function Wait:ShowCentered()
  local note, middle = self:Get("Note").transform, EngineApi.Vector2.New(0.5, 0.5)
  note.anchorMin, note.anchorMax, note.pivot = middle, middle, middle
  note.anchoredPosition = EngineApi.Vector2.zero
  note.localScale = EngineApi.Vector3.New(1.5, 1.5, 1)
end
