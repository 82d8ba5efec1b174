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
        if (OneShotEffect.Show(flight.extEffectWhenSecondDestroy, flight.transform.position, Quaternion.identity, seconds) is not { } effect)
        {
            return;
        }
        SetDamager(effect, flight);
        BattleSound.PlayRandom(PlayerRootScript.self, flight.AudioClipList, position: flight.transform.position);
        foreach (var child in effect.GetComponentsInChildren<BallisticSimulater>())
        {
            child.CopyBaseMemberFromOther(flight);
        }
    }

    /// <summary>Gives the shooter the credit for what the projectile has left.</summary>
    public static void SetDamager(GameObject effect, BallisticSimulater flight) => effect.FetchComponent<TagDamagerKeeper>().damager = flight.damager;
}
