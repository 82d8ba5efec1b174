local Wait = Panel "UIPanelWait"

Wait.is_persistent = true

-- While a map is being downloaded, there is nothing else on the screen, so the notice is large and in the middle.
function Wait:ShowCentered()
  local notice, center = self:Get("Note").transform, EngineApi.Vector2.New(0.5, 0.5)
  notice.anchorMin, notice.anchorMax, notice.pivot = center, center, center
  notice.anchoredPosition = EngineApi.Vector2.zero
  notice.localScale = EngineApi.Vector3.New(1.5, 1.5, 1)
end
