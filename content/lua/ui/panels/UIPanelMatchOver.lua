-- Fires ("Game", "AGAIN") or ("Game", "LEAVE_MATCH").
local Over = Panel "UIPanelMatchOver"

-- Whoever still fights with the keys when the match ends shall see who has won.
local LOOK = 1

-- What the lowest screen has, and what the king needs of it above the sheet.
local SCREEN, KING = 590, 160

function Over:Awake()
  self:After(LOOK, function() self.can_leave = true end)
  self:OnClick("Stage/Sheet/Buttons/Home", self.Back)
  self:OnClick("Stage/Sheet/Buttons/Again", function() self:LeaveFor("AGAIN") end)
  local standings = CS.LuaCodeBridge.GetMatchStandings()
  self:SetText("Stage/Sheet/Title/Text", Utils.GetLangWords(standings[0].isSelf and "You are the king!" or "{0} is the king", standings[0].name))
  self:Get("Stage/Sheet/King/Figure/Face", EngineApi.UI.Image).color = standings[0].color
  CS.UISounds.Play(standings[0].isSelf and "win" or "lose")
  local height = 190 + 55 * #standings
  self:Get("Stage/Sheet").transform.sizeDelta = EngineApi.Vector2.New(700, height)
  local scale = math.min(1, SCREEN / (height + KING))
  local stage = self:Get("Stage").transform
  stage.localScale = EngineApi.Vector3.New(scale, scale, 1)
  stage.anchoredPosition = EngineApi.Vector2.New(0, -KING / 2 * scale)
  local rows = self:Get("Stage/Sheet/Rows").transform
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
