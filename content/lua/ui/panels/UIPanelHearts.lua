local cjson = require "cjson.safe"

local Hearts = Panel "UIPanelHearts"

-- Seconds. The text covers the fight, which players who are out want to watch.
local OUT_TEXT_DURATION = 4

function Hearts:Awake()
  self.badges = {}
  self:Listen("uib", "WildMelleMode_RefreshData", self.UpdatePlayer)
  self:Listen("uib", "WildMelleMode_SomeOneBeKill", self.SetHearts)
  self:Listen("uib", "WildMelleMode_SomeoOneQuit", function(_, uuid) self:SetHearts(uuid, 0) end)
  self:Listen("uib", "WildMelleMode_ReliveTimer", self.StartCountdown)
  self:Listen("uib", "WildMelleMode_BattleResult", self.ShowResult)
end

function Hearts:UpdatePlayer(json)
  local player = cjson.decode(json)
  if not player then
    return
  end
  local badge = self.badges[player.uuid]
  if not badge then
    badge = self:AddPart("Players", "UIHeartBadge")
    self.badges[player.uuid] = badge
  end
  badge:Show(player, CS.LuaCodeBridge.GetPlayerColor(player.uuid))
  -- Players arrive in a different order on each client, so the badges are sorted by seat.
  badge.seat = player.seat
  local index = 0
  for _, other in pairs(self.badges) do
    index = index + (other.seat < badge.seat and 1 or 0)
  end
  badge.gameObject.transform:SetSiblingIndex(index)
end

function Hearts:SetHearts(uuid, hearts)
  if self.badges[uuid] then
    self.badges[uuid]:SetHearts(hearts)
  end
end

function Hearts:StartCountdown(seconds)
  self.status_id = (self.status_id or 0) + 1
  self:ShowCountdown(self.status_id, seconds)
end

-- 0 seconds left clears the text. Nothing happens if a newer text is shown.
function Hearts:ShowCountdown(status_id, left)
  if status_id ~= self.status_id then
    return
  end
  self:SetText("Status", left > 0 and Translate("Back in {0}", left) or "")
  -- "Back in 1" stays until the player has respawned, which slow motion can delay.
  if left > 1 then
    self.cs:SetTimeout(1, function() self:ShowCountdown(status_id, left - 1) end)
  end
end

-- result 0: the local player is out. 1: somebody has won the match, which a banner announces.
-- is_swallowed: 1 if the black hole did it.
function Hearts:ShowResult(result, is_swallowed)
  self.status_id = (self.status_id or 0) + 1
  if result == 1 then
    self:SetText("Status", "")
  else
    self:SetTranslatedText("Status", is_swallowed == 1 and "Swallowed! You are out" or "No hearts left! You are out")
    local status_id = self.status_id
    self:After(OUT_TEXT_DURATION, function() self:ShowCountdown(status_id, 0) end)
  end
end
