using Client.Core;
using Client.Player;
using Client.Presentation;

namespace Client.Weapons;

/// <summary>Creates what a projectile leaves where it ends: an explosion, a black hole, smaller projectiles.</summary>
internal static class ImpactSpawner
{
    public static void Spawn(BallisticSimulater flight)
    {
        var seconds = flight.type switch
        {
            BulletType.BlackHole => 180,
            BulletType.Explosion3 => 3,
            _ => 30,
        };
        if (OneShotEffect.Show(flight.extEffectWhenSecondDestroy, flight.transform.position, Quaternion.identity, seconds) is not { } left)
        {
            return;
        }
        Credit(left, flight);
        BattleSound.PlayAny(PlayerRootScript.self, flight.AudioClipList, place: flight.transform.position);
        foreach (var child in left.GetComponentsInChildren<BallisticSimulater>())
        {
            child.CopyBaseMemberFromOther(flight);
        }
    }

    /// <summary>Gives the shooter the credit for what the projectile has left.</summary>
    public static void Credit(GameObject left, BallisticSimulater flight) => left.FetchComponent<TagDamagerKeeper>().damager = flight.damager;
}
