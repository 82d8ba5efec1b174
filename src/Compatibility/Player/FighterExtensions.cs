namespace Client.Player;

/// <summary>Functions of fighters that the game itself doesn't need.</summary>
public static class FighterExtensions
{
    public static GameObject? GetRigidbodyGameObject(this PlayerRootScript fighter, PlayerRigidbodiesRoot.Type type) =>
        fighter.rigidbodiesRoot.GetGameObject(type);

    public static PlayerOpt GetPlayerOpts(this PlayerRootScript fighter) => fighter.playerOpt;

    /// <summary>Another name for <see cref="PlayerRootScript.PickMotivateType"/>: it resets the moves, too.</summary>
    public static byte GetMotivateType(this PlayerRootScript fighter) => fighter.PickMotivateType();

    public static float GetStickX(this PlayerRootScript fighter) => fighter.playerOpt.StickX;

    /// <summary>Another name for <see cref="SyncablePlayer.QueuePunch"/>; position and direction don't matter.</summary>
    public static void SendPlayerAttack(this SyncablePlayer fighter, Vector3 position, Vector3 direction) => fighter.QueuePunch();

    /// <summary>Drops the weapon in hand like <see cref="PlayerAggress.SyncDropWeapon(int, int, Vector3)"/>, with a given rotation.</summary>
    public static void SyncPlayerDropWeapon(this PlayerAggress arms, int weaponNumber, int objectId, Vector3 position, Vector3 rotation)
    {
        if (PlayerAggress.SpawnLooseWeapon(weaponNumber, objectId) is { } loose)
        {
            WeaponFlight.Drop(loose, position, rotation);
            arms.GiveupArm();
        }
    }
}
