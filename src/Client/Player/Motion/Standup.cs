namespace PhysicsMisc;

/// <summary>What holds a character up, and what pulls it down.</summary>
[Serializable]
public sealed class Standup : PhysicsBase
{
    /// <summary>The lift of the head by its height above the ground.</summary>
    public AnimationCurve splineForStandLiftNormal = AnimationCurve.Constant(0);

    /// <summary>How much of that lift works during the first second in play.</summary>
    public AnimationCurve splineForStandLift = AnimationCurve.Constant(1);

    public Vector3 down = Vector3.down;

    /// <summary>Extra gravity, 0 to 1; it grows in the air, so that falls are quick but jumps float at the top.</summary>
    [NotCopied]
    public float forceForGravitationalEnergy;

    /// <summary>The move stick's Y of another player's character.</summary>
    [NotCopied]
    public float JoyStickY;

    /// <summary>Whether the lower legs are heavy; a feather-light foot doesn't stay on the ground.</summary>
    [NotCopied]
    public bool enableForce = true;

    /// <summary>How far the stick asks to crouch: 0 to -1, and nothing above half way down.</summary>
    public float crouch => Math.Clamp(stickY + 0.5f, -1, 0);

    /// <summary>Bots don't crouch, whatever those did who have left their fighters to them.</summary>
    public float stickY => controller.IsLocal ? controller.playerOpt.StickY : controller.IsAI ? 0 : JoyStickY;
}
