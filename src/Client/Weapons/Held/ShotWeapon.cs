namespace Client.Weapons;

/// <summary>A weapon that shows its next projectile: the rocket on a crossbow, or the bomb in the hand.</summary>
public sealed class ShotWeapon : ArmedForcesGun
{
    public GameObject? modelGameObject;

    /// <summary>Fires the projectile, and hides its model.</summary>
    protected override void WillAttackThisArmer(bool isReportedShot, Vector3 shootPosition, Vector3 shootDirection)
    {
        modelGameObject.Alive()?.SetActive(false);
        base.WillAttackThisArmer(isReportedShot, shootPosition, shootDirection);
    }

    protected override void Update()
    {
        base.Update();
        // Shows the next projectile once the weapon is ready again.
        if (timeForAttack > timeForCountDown && controller.Alive()?.aggress.bulletNumLeft > 0)
        {
            modelGameObject.Alive()?.SetActive(true);
        }
    }
}
