using Client.Player;

namespace PhysicsMisc;

/// <summary>Walking, jumping and the steering of flight.</summary>
[Serializable]
public sealed class Movetivation : PhysicsBase
{
    public const float FullRate = 3000;
    private const float JumpSpeed = 25;

    /// <summary>The strength of a forced jump, relative to a normal one. A remote player's fighter is forced to jump when a message reports a jump.</summary>
    public const float ForcedJumpFactor = 0.3f;

    /// <summary>The strength with which remote players' fighters repeat a jump. The reported positions pull them up to the full height.</summary>
    private const float RemoteJumpFactor = 0.88f;

    /// <summary>Units per second, relative to the ground.</summary>
    private const float MaxSpeed = 8;

    /// <summary>Walking and flight strength; 0 while ice moves the character.</summary>
    public float rateForAdded = FullRate;

    /// <summary>The direction to the left.</summary>
    public Vector3 forward = Vector3.forward;

    public Vector3 down = Vector3.down;

    /// <summary>How the flight is steered: a direction, and as its length the strength.</summary>
    [NotCloned]
    public Vector3 flyNormal;

    private PlayerInfo Info => misc.info;

    public override void OnPartCreated() => flyNormal = Vector3.zero;

    public override void OnPartStarted()
    {
        controller.funcMoveRight = () => Motivate(false);
        controller.funcMoveLeft = () => Motivate(true);
    }

    /// <summary>Walks to the left or right for one physics step.</summary>
    public void Motivate(bool isL)
    {
        misc.animator.PlayOneShot();
        Info.stepStatus = 1;
        // Below 0 while the fighter is dead.
        if (Info.timeForPlayerDropFromSky < 0)
        {
            return;
        }
        var pushDirection = isL ? forward : -forward;
        var strength = WalkStrength;
        Push(pushDirection * strength);
        // The chest hangs back a little, as if the legs carried the fighter off.
        controller.rigTorso.AddForce(pushDirection * (strength * -14), ForceMode.Acceleration);
        Steer(isL, strength);
    }

    /// <summary>Walks for one physics step with a given strength; above 0 is to the left.</summary>
    public void Motivate(float direction)
    {
        misc.animator.PlayOneShot();
        Info.stepStatus = 1;
        Push(forward * direction);
        Steer(direction > 0, Math.Abs(direction));
    }

    /// <summary>Lets a body make a forced jump, which is smaller than others.</summary>
    public void ApplyRigidbodyJumpForOnce(Rigidbody rig) => rig.velocity += Vector3.up * (ForcedJumpFactor * JumpSpeed);

    /// <summary>Makes the forced jump of a remote player's fighter bigger, since on their own client it was a full jump.</summary>
    public void CompleteJump(bool isWallJump)
    {
        foreach (var body in controller.allRigidbodies)
        {
            if (isWallJump)
            {
                ApplyRigidbodyOtherJumpInTheVerticalTerrain(body, 1.2f, RemoteJumpFactor - ForcedJumpFactor);
            }
            else
            {
                body.velocity += Vector3.up * ((RemoteJumpFactor - ForcedJumpFactor) * JumpSpeed);
            }
        }
    }

    /// <summary>Jumps off the wall that was touched last.</summary>
    /// <param name="steepness">A factor on the upward speed.</param>
    /// <param name="strength">The strength; 1 for a full jump.</param>
    public void ApplyRigidbodyOtherJumpInTheVerticalTerrain(Rigidbody rig, float steepness, float strength) =>
        rig.velocity += Info.verticalTerrainDirNormal * (strength * JumpSpeed * 0.75f) + Vector3.up * (strength * JumpSpeed * steepness);

    public void ApplyPlainJump(Rigidbody rig) => rig.velocity += Vector3.up * JumpSpeed;

    /// <summary>On ice, steps only steer the slide. Elsewhere they set the momentum with which the fighter would enter ice.</summary>
    private void Steer(bool isL, float strength)
    {
        const float StepForce = 50;
        var (ice, side) = (controller.mSkatingWidget, isL ? 1 : -1);
        if (ice.isOnIce)
        {
            ice.SetDisplacementFactor(side * strength * StepForce);
        }
        else
        {
            ice.displacementFactor = side * 0.5f;
        }
    }

    private float WalkStrength
    {
        get
        {
            if (controller.isRobot || controller.IsAI)
            {
                return 1;
            }
            if (controller.IsLocalPlayer)
            {
                return Math.Abs(controller.playerOpt.StickX);
            }
            return misc.stand.JoyStickY >= -0.5f ? 0.6f : 0;
        }
    }

    private void Push(Vector3 push)
    {
        var speed = Vector3.Dot(controller.hipRig.velocity - Info.ground.velocity, push.normalized);
        var speedFactor = Math.Clamp(2 * (1 - speed / MaxSpeed), 0, 1);
        // The lower the head, the weaker the push: characters who lie on the ground should get up, not slide along.
        var heightFactor = Info.timeForPlayerTouchTerrained < 0.3f ? Math.Clamp((HeadHeight - 0.2f) / 0.8f, 0, 1) : 1;
        var force = push * (rateForAdded * controller.aggress.motivateFactor * Time.fixedDeltaTime * speedFactor * heightFactor);
        foreach (var body in controller.allRigidbodies)
        {
            body.AddForce(force, ForceMode.Acceleration);
        }
    }

    private float HeadHeight
    {
        get
        {
            var left = controller.GetRigidbody(PlayerRigidbodiesRoot.Type.KL)!.position.y;
            var right = controller.GetRigidbody(PlayerRigidbodiesRoot.Type.KR)!.position.y;
            return controller.GetRigidbody(PlayerRigidbodiesRoot.Type.H)!.position.y - Math.Min(left, right);
        }
    }
}
