namespace PhysicsMisc;

/// <summary>The forces that hold a character up and pull it down.</summary>
[Serializable]
public sealed class Standup : PhysicsBase
{
    /// <summary>The lift of the head, depending on its height above the ground.</summary>
    public AnimationCurve splineForStandLiftNormal = AnimationCurve.Constant(0);

    /// <summary>Has no effect: it would weaken that lift in the first second in play, but the seconds in play are counted from 2.</summary>
    public AnimationCurve splineForStandLift = AnimationCurve.Constant(1);

    /// <summary>The direction of the extra gravity.</summary>
    public Vector3 down = Vector3.down;

    /// <summary>Extra gravity, 0 to 1; it grows in the air, so that falls are quick but jumps float at the top.</summary>
    [NotCloned]
    public float forceForGravitationalEnergy;

    /// <summary>The vertical stick position of a remote player's fighter.</summary>
    [NotCloned]
    public float JoyStickY;

    /// <summary>Whether the lower legs are pulled down, without which feet don't stay on the ground.</summary>
    [NotCloned]
    public bool enableForce = true;

    /// <summary>How far the character crouches: below 0 once the stick is more than half-way down.</summary>
    public float crouchOffset => Math.Clamp(stickY + 0.5f, -1, 0);

    /// <summary>A bot doesn't crouch, even if it has taken over the fighter of a player who did.</summary>
    public float stickY => controller.IsLocalPlayer ? controller.playerOpt.StickY : controller.IsAI ? 0 : JoyStickY;
}
