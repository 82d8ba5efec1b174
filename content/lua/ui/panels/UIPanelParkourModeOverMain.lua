-- The end of a race. The host tells each runner, the best first.
require "ui.results"

local Over = Result "UIPanelParkourModeOverMain"

function Over:Open()
  self:Listen("uib", "SyncGameParkourOver", self.AddRunner)
end

function Over:AddRunner(place, is_self, uuid, score, name, _, _, _, _, _, coins)
  local colour = CS.LuaCodeBridge.GetPlayerColor(uuid)
  local verdict = place == 1 and CS.LuaCodeBridge.GetVerdict()
  if verdict and tonumber(score) > 0 then
    self:Crown(name, is_self, uuid)
    self:Explain(verdict.reason)
  elseif verdict then
    self:CrownNobody(verdict.words)
  end
  local detail = { { colour = "#E8942A", text = CS.LuaCodeBridge.GetRaceTime(uuid) } }
  if coins and coins > 0 then
    detail[2] = { colour = "#7B5CFF", text = "🎁 +" .. coins }
  end
  self:AddRow { name = name, colour = colour, is_self = is_self, detail = detail, score = score }
end
