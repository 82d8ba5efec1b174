using Client.Core;
using Client.Player;
using Client.Presentation;

namespace Client.Weapons;

/// <summary>Creates what a projectile leaves where it ends: an explosion, a black hole, smaller projectiles.</summary>
internal static class ImpactSpawner
{
    public static void Spawn(BallisticSimulater projectile)
    {
        var seconds = projectile.type switch
        {
            BulletType.BlackHole => 180,
            BulletType.Explosion3 => 3,
            _ => 30,
        };
        if (OneShotEffect.Show(projectile.extEffectWhenSecondDestroy, projectile.transform.position, Quaternion.identity, seconds) is not { } effect)
        {
            return;
        }
        SetDamager(effect, projectile);
        BattleSound.PlayRandom(PlayerRootScript.self, projectile.AudioClipList, position: projectile.transform.position);
        foreach (var child in effect.GetComponentsInChildren<BallisticSimulater>())
        {
            child.CopyBaseMemberFromOther(projectile);
        }
    }

    /// <summary>Gives the shooter the credit for damage by what the projectile leaves.</summary>
    public static void SetDamager(GameObject effect, BallisticSimulater projectile) => effect.FetchComponent<TagDamagerKeeper>().damager = projectile.damager;
}
