using Client.Player;

namespace PhysicsMisc;

/// <summary>Swings the limbs of a walking character.</summary>
[Serializable]
public sealed class PlayerPhysicialAnimator : PhysicsBase
{
    [NotCloned]
    public PlayerPhysicialAnimation[] anis = [];

    public override void OnPartCreated() => anis = misc.GetComponentsInChildren<PlayerPhysicialAnimation>(true);

    /// <summary>Swings the limbs for one physics step of a walk.</summary>
    public void PlayOneShot()
    {
        // Below 0 while the fighter is dead.
        if (misc.info.timeForPlayerDropFromSky < 0)
        {
            return;
        }
        var travel = controller.hipRig.velocity.normalized;
        var strength = Time.fixedDeltaTime * (controller.IsLocalPlayer ? Math.Abs(controller.playerOpt.StickX) : 1);
        foreach (var limb in anis)
        {
            // The character's isLeft tells that the left leg is behind.
            var factor = limb.isLeft == misc.info.isLeft ? limb.back : limb.forward;
            limb.Apply((limb.useHipVelocity ? travel : limb.transform.right) * (strength * factor));
        }
    }
}
