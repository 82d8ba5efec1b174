using Client.Presentation;

namespace Client.Weapons;

/// <summary>A gun that ends each <see cref="BallisticSimulaterExtra"/> at its first hit, after which it would otherwise fly on.</summary>
public sealed class ArmedForcesGunExtra : ArmedForcesGun
{
    /// <summary>Objects that are activated or deactivated when the weapon is destroyed.</summary>
    public GameObject?[] needModifyActiveGameObjectsOnDestroy = [];
    public bool[] needModifyActiveGameObjectsValueOnDestroy = [];

    /// <summary>Ends a projectile that has hit something.</summary>
    public void CollectProjectile(BallisticSimulaterExtra projectile, RaycastHit hit)
    {
        projectile.RemoveHitEvent(CollectProjectile);
        projectile.End();
    }

    protected override void DoBullet(Vector3 position, Vector3 direction)
    {
        if (armerAttackBlasticsSimulaterGameobject != null && Instantiate(armerAttackBlasticsSimulaterGameobject).GetComponent<Shot>() is { } shot)
        {
            (shot as BallisticSimulaterExtra)?.AddHitEvent(CollectProjectile);
            shot.gameObject.SetActive(true);
            Launch(shot, position, direction);
        }
        if (OneShotEffect.Show(effectLight, Vector3.zero, Quaternion.identity) is { } flash)
        {
            flash.transform.SetParent(attackTransformFollower, false);
        }
        ShotEffects.EjectShell(effectShell, transform);
    }

    protected override void OnDestroy()
    {
        for (var i = 0; i < Math.Min(needModifyActiveGameObjectsOnDestroy.Length, needModifyActiveGameObjectsValueOnDestroy.Length); i++)
        {
            if (needModifyActiveGameObjectsOnDestroy[i].Alive() is { } obj)
            {
                obj.SetActive(needModifyActiveGameObjectsValueOnDestroy[i]);
            }
        }
    }
}
