local Note = Component "UIBattleNote"

-- Seconds to leave.
local LEAVING = 0.2

function Note:Show(text, seconds)
  self:SetText("Text", text)
  self:After(seconds, function()
    self:Get("", CS.Entrance):Leave()
    self:After(LEAVING, function() EngineApi.Object.Destroy(self.gameObject) end)
  end)
end
