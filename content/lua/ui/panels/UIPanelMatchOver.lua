-- Fires ("Game", "AGAIN") or ("Game", "LEAVE_MATCH").
local Over = Panel "UIPanelMatchOver"

-- Whoever still fights with the keys when the match ends shall see who has won.
local LOOK = 1

function Over:Awake()
  self:After(LOOK, function() self.can_leave = true end)
  self:OnClick("Sheet/Buttons/Home", self.Back)
  self:OnClick("Sheet/Buttons/Again", function() self:LeaveFor("AGAIN") end)
  local standings = CS.LuaCodeBridge.GetBotMatchStandings()
  self:SetText("Sheet/Title/Text", Utils.GetLangWords(standings[0].isSelf and "You are the king!" or "{0} is the king", standings[0].name))
  self:Get("Sheet/King/Figure/Face", EngineApi.UI.Image).color = standings[0].color
  CS.UISounds.Play(standings[0].isSelf and "win" or "lose")
  self:Get("Sheet").transform.sizeDelta = EngineApi.Vector2.New(700, 190 + 55 * #standings)
  local rows = self:Get("Sheet/Rows").transform
  for i = 0, #standings - 1 do
    CS.UIResourcesLoader.ins:LoadLuaComponent("UIStandingRow", true, rows, false):Show(i + 1, standings[i])
  end
end

function Over:Back()
  self:LeaveFor("LEAVE_MATCH")
end

function Over:LeaveFor(event)
  if self.can_leave then
    self:Close(function() Events.fire("Game", event) end)
  end
end
