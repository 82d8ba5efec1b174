local Door = Panel "UIPanelNimbra"

local Bridge = CS.LuaCodeBridge

function Door:Awake()
  self:OnClick("Corner/Open", function()
    self:Get("Corner/New"):SetActive(false)
    Bridge.CallNimbraOpenPanel(self.panel)
  end)
  self:Listen("ui", "UpdateNimbraIcon", self.Offer)
  self:Listen("ui", "UpdateNimbraRedPoint", function(_, _, value)
    self:Get("Corner/New"):SetActive(value ~= "" and value ~= "0")
  end)
  self:Listen("Scene", "LOADED", self.Refresh)
  Bridge.CallNimbraShowIcon()
  Bridge.CallNimbraShowRedPoint()
end

function Door:Offer(panel)
  self.panel = panel
  self:Refresh()
end

-- Elsewhere there are better things to do than to read.
function Door:Refresh()
  self:Get("Corner"):SetActive(self.panel ~= nil and EngineApi.SceneManager.activeScene.name == "GameLogin")
end
