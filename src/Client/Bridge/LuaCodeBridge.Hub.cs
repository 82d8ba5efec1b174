using Client.Modes;

namespace Client.Bridge;

// The hub: its fighters and weapons.
public sealed partial class LuaCodeBridge
{
    /// <summary>Creates the player's fighter, or dresses an existing one again, and puts it into the sky.</summary>
    public static void CreateLoginSceneLocalPlayer() => SceneGameLogin.ins?.Revive();

    /// <summary>Creates the training dummy.</summary>
    public static void CreateLoginSceneAIPlayer() => SceneGameLogin.ins?.CreateTargetPlayer();

    public static void GameLoginStartSpawnWeapons() => SceneGameLogin.ins?.StartSpawnWeapons();
}
