using Client.Player;

namespace Client.Multiplayer;

/// <summary>The hub, as an interface for fighters. In the hub they use it instead of <see cref="IMatch"/>.</summary>
public interface IHub
{
    /// <summary>Null outside of the hub.</summary>
    static IHub? Live { get; set; }

    /// <summary>Spawns the weapon that lies in the hub, in place of the last one. The caller sets its position.</summary>
    GameObject? OnSpawnWeapon(int weaponNumber);

    /// <summary>Tells the hub on this client that a fighter was hit.</summary>
    void BroadCastPlayerTakeDamage(PlayerRootScript target);
}
