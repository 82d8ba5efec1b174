using Client.Modes;

namespace Client.Bridge;

// The hub: its fighters and weapons.
public sealed partial class LuaCodeBridge
{
    public static void CreateLoginSceneLocalPlayer() => SceneGameLogin.ins?.Revive();

    /// <summary>Creates the training dummy.</summary>
    public static void CreateLoginSceneAIPlayer() => SceneGameLogin.ins?.CreateTargetPlayer();

    public static void GameLoginStartSpawnWeapons() => SceneGameLogin.ins?.StartSpawnWeapons();
}
