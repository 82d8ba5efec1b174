using System.Globalization;
using Client.Data;

namespace Client.Player;

/// <summary>Functions of fighters that the game itself doesn't need.</summary>
public static class FighterExtensions
{
    public static IComparer<PlayerInfo> ComparerScore { get; } = Comparer<PlayerInfo>.Create(static (x, y) => x.score.CompareTo(y.score));

    public static IComparer<PlayerInfo> CompareDeath { get; } =
        Comparer<PlayerInfo>.Create(static (x, y) => x.luuid == y.luuid ? 0 : y.death_num.CompareTo(x.death_num));

    public static bool IsSelf(long uuid) => uuid.ToString(CultureInfo.InvariantCulture) == StaticData.uuid;

    /// <summary>The body parts that a costume part covers. Fighters have none that is called LineRendererHead.</summary>
    public static IReadOnlyList<string> GetSkinInfo(int skinid) => skinid switch
    {
        4 => ["LineRendererHead"],
        11 or 14 or 15 or 102 => ["Head"],
        103 => ["Neck", "LineRendererHead"],
        _ => [],
    };

    public static GameObject? GetRigidbodyGameObject(this PlayerRootScript fighter, PlayerRigidbodiesRoot.Type type) =>
        fighter.rigidbodiesRoot.GetGameObject(type);

    public static GameObject? GetGameObject(this PlayerRigidbodiesRoot bodies, PlayerRigidbodiesRoot.Type type) => bodies.GetGameObject((int)type);

    public static GameObject? GetGameObject(this PlayerRigidbodiesRoot bodies, int type) =>
        bodies.GetRigidbody(type).Alive() is { } body ? body.gameObject : null;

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
