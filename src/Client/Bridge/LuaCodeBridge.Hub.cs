using Client.Modes;

namespace Client.Bridge;

// The home hub: its fighters, objects and cameras.
public sealed partial class LuaCodeBridge
{
    public static void CreateLoginSceneLocalPlayer() => SceneGameLogin.ins?.Revive();

    public static void CreateLoginSceneAIPlayer() => SceneGameLogin.ins?.CreateTargetPlayer();

    public static void GameLoginStartSpawnWeapons() => SceneGameLogin.ins?.StartSpawnWeapons();
}
