using Client.Player;

namespace Client.Multiplayer;

/// <summary>The home hub as fighters see it. It does for them what a match does elsewhere.</summary>
public interface IHub
{
    /// <summary>Null outside of the hub.</summary>
    static IHub? Live { get; set; }

    /// <summary>Spawns the hub's loose weapon, in place of the last one. The caller sets its position.</summary>
    GameObject? OnSpawnWeapon(int weaponId);

    /// <summary>Reports that a fighter was hit.</summary>
    void BroadCastPlayerTakeDamage(PlayerRootScript target);
}
