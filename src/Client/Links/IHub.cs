using Client.Player;

namespace Client.Links;

/// <summary>What characters ask of the home hub and tell it, where there is no match.</summary>
public interface IHub
{
    /// <summary>Null outside of the hub.</summary>
    static IHub? Live { get; set; }

    /// <summary>The weapon that lies in the hub, in place of the one before; its place is the caller's affair.</summary>
    GameObject? OnSpawnWeapon(int weaponId);

    /// <summary>Somebody was hit by somebody.</summary>
    void BroadCastPlayerTakeDamage(PlayerRootScript target);
}
