namespace PhysicsMisc;

/// <summary>The angles of the limbs in a pose, in degrees from straight down; forward is positive.</summary>
/// <param name="FrontThigh">The angle of the front leg's thigh.</param>
/// <param name="FrontForearm">The angle of the front forearm; above 90 the fist is higher than the elbow.</param>
/// <param name="Elbows">How far the elbows stick out to the sides.</param>
/// <param name="Lean">How far the chest leans forward.</param>
/// <param name="LegStrength">How strongly the legs are moved into the pose, from 0 to 1.</param>
internal readonly record struct Pose(
    float FrontThigh, float FrontShin, float BackThigh, float BackShin,
    float FrontArm, float BackArm, float FrontForearm, float BackForearm, float Elbows,
    float Lean, float LegStrength, float ArmStrength)
{
    public static readonly Pose Stand = new(16, -4, -12, -24, 12, 0, 105, 95, 18, 3, 0.4f, 0.3f);

    /// <summary>The legs are swung by the walk itself.</summary>
    public static readonly Pose Walk = new(0, 0, 0, 0, -40, 45, 40, 125, 12, 8, 0, 0.6f);

    public static readonly Pose Crouch = new(95, -25, 10, -85, 40, 40, 120, 120, 15, 20, 0.4f, 0.3f);
    public static readonly Pose FlyUp = new(70, -30, 25, -60, 100, 60, 130, 120, 25, 3, 0.3f, 0.25f);

    /// <summary>The feet reach for the ground.</summary>
    public static readonly Pose Fall = new(30, 5, -12, -30, 75, 75, 150, 150, 50, 3, 0.3f, 0.2f);
}
