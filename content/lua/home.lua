-- The home hub: puts the player, the dummy and a weapon into it.
local Bridge = CS.LuaCodeBridge

local function enter()
  if EngineApi.SceneManager.activeScene.name == "GameLogin" then
    Bridge.CreateLoginSceneLocalPlayer()
    Bridge.CreateLoginSceneAIPlayer()
    Bridge.GameLoginStartSpawnWeapons()
  end
end

Events.add("Scene", "LOADED", enter)
Events.add("Game", "STARTED", enter)
