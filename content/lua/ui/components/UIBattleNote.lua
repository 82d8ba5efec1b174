local Note = Component "UIBattleNote"

-- Seconds to read it, and to leave.
local READING, LEAVING = 3.5, 0.2

function Note:Show(text)
  self:SetText("Text", text)
  self:After(READING, function()
    self:Get("", CS.Entrance):Leave()
    self:After(LEAVING, function() EngineApi.Object.Destroy(self.gameObject) end)
  end)
end
