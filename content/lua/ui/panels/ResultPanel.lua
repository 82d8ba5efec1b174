-- The end of a match, as UI/result.template shows it; other panels inherit from it. It fires ("Game", "PLAY_AGAIN") or ("Game", "LEAVE_MATCH").

-- Seconds before the panel can be closed, so that players who are still clicking when the match ends don't close it unread.
local CLOSE_DELAY = 1

-- The height that the panel can have on the smallest screen, and that of the king above the results.
local MAX_HEIGHT, KING_HEIGHT = 590, 175

-- The height of the line with the player's rewards, and of the one with the reason.
local REWARDS_HEIGHT, REASON_HEIGHT = 46, 34

-- What the match shows on the screen. It is hidden, or it would be visible behind the king.
local HIDDEN_HUD = { "Match/Points", "Match/Hud/King", "Match/Hud/Race", "Match/Hud/Boss", "UIPanelHearts" }

local ResultPanel = Panel "ResultPanel"

ResultPanel.layer = Layer.Screen

function ResultPanel:Awake()
  for _, name in ipairs(HIDDEN_HUD) do
    local object = EngineApi.GameObject.Find(name)
    if object then
      object:AddComponent(EngineApi.CanvasGroup).alpha = 0
    end
  end
  self:After(CLOSE_DELAY, function() self.can_close = true end)
  self:OnClick("Stage/Window/Buttons/Home", self.Back)
  self:OnClick("Stage/Window/Buttons/Again", function() self:CloseAndFire("PLAY_AGAIN") end)
  self.row_count, self.extra_height = 0, 0
end

function ResultPanel:ShowWinner(name, is_self, uuid)
  self:SetText("Stage/Window/Title/Text", Translate(is_self and "You are the king!" or "{0} is the king", name))
  self:Get("Stage/Window/King/Figure", CS.FighterPortrait):Show(uuid)
  CS.UISounds.Play(is_self and "win" or "lose")
end

-- In a tie this player may be one of the best.
function ResultPanel:ShowNoWinner(title, is_among_best)
  self:SetTranslatedText("Stage/Window/Title/Text", title)
  self:Get("Stage/Window/King"):SetActive(false)
  CS.UISounds.Play(is_among_best and "win" or "lose")
end

-- Shows what has decided the match, if the points don't.
function ResultPanel:ShowReason(reason)
  if reason ~= "" then
    self.extra_height = self.extra_height + REASON_HEIGHT
    self:Get("Stage/Window/Reason"):SetActive(true)
    self:SetText("Stage/Window/Reason", reason)
    local rows = self:Get("Stage/Window/Rows").transform
    rows.anchoredPosition = rows.anchoredPosition + EngineApi.Vector2.New(0, -REASON_HEIGHT)
    self:FitToScreen()
  end
end

-- Adds a player's row; the best player's comes first. See UIStandingRow for its fields.
function ResultPanel:AddRow(row)
  self.row_count = self.row_count + 1
  self:AddPart("Stage/Window/Rows", "UIStandingRow"):Show(row.place or self.row_count, row)
  self:FitToScreen()
end

-- Shows the player's rewards, and their new totals.
function ResultPanel:ShowRewards(coins, experience, season_points)
  self.extra_height = self.extra_height + REWARDS_HEIGHT
  self:Get("Stage/Window/Gains"):SetActive(true)
  local me = Online.last_profile or { coins = coins, experience = experience, score = season_points }
  self:SetText("Stage/Window/Gains", Translate("{0} coins (+{1})    {2} experience (+{3})    {4} season points ({5})",
    me.coins, coins, me.experience, experience, me.score, ("%+d"):format(season_points)))
  self:FitToScreen()
end

function ResultPanel:FitToScreen()
  local height = 190 + 55 * self.row_count + self.extra_height
  self:Get("Stage/Window").transform.sizeDelta = EngineApi.Vector2.New(700, height)
  local scale = math.min(1, MAX_HEIGHT / (height + KING_HEIGHT))
  local stage = self:Get("Stage").transform
  stage.localScale = EngineApi.Vector3.New(scale, scale, 1)
  stage.anchoredPosition = EngineApi.Vector2.New(0, -KING_HEIGHT / 2 * scale)
end

function ResultPanel:Back()
  return self:CloseAndFire("LEAVE_MATCH")
end

function ResultPanel:CloseAndFire(event)
  if not self.can_close then
    return false
  end
  self:Close(function() Events.fire("Game", event) end)
end
