local cjson = require "cjson.safe"

local Hearts = Panel "UIPanelHearts"

-- Seconds. Players who are out want to watch the fight below this text.
local READING = 4

function Hearts:Awake()
  self.badges = {}
  self:Listen("uib", "WildMelleMode_RefreshData", self.UpdatePlayer)
  self:Listen("uib", "WildMelleMode_SomeOneBeKill", self.SetHearts)
  self:Listen("uib", "WildMelleMode_SomeoOneQuit", function(_, uuid) self:SetHearts(uuid, 0) end)
  self:Listen("uib", "WildMelleMode_ReliveTimer", self.CountDown)
  self:Listen("uib", "WildMelleMode_BattleResult", self.ShowResult)
end

function Hearts:UpdatePlayer(text)
  local player = cjson.decode(text)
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
  local place = 0
  for _, other in pairs(self.badges) do
    place = place + (other.seat < badge.seat and 1 or 0)
  end
  badge.gameObject.transform:SetSiblingIndex(place)
end

function Hearts:SetHearts(uuid, hearts)
  if self.badges[uuid] then
    self.badges[uuid]:SetHearts(hearts)
  end
end

function Hearts:CountDown(seconds)
  self.turn = (self.turn or 0) + 1
  self:Tick(self.turn, seconds)
end

function Hearts:Tick(turn, left)
  if turn ~= self.turn then
    return
  end
  self:SetText("Back", left > 0 and Utils.GetLangWords("Back in {0}", left) or "")
  -- "Back in 1" stays until the player is revived. That counts game time, which runs slowly at great moments.
  if left > 1 then
    self.cs:SetTimeout(1, function() self:Tick(turn, left - 1) end)
  end
end

-- kind 0: this player is out. 1: somebody has won, which is announced in large letters.
function Hearts:ShowResult(kind, is_swallowed)
  self.turn = (self.turn or 0) + 1
  if kind == 1 then
    self:SetText("Back", "")
  else
    self:SetTranslatedText("Back", is_swallowed == 1 and "Swallowed! You are out" or "No hearts left! You are out")
    local turn = self.turn
    self:After(READING, function() self:Tick(turn, 0) end)
  end
end
