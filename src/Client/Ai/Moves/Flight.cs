namespace Client.Ai;

/// <summary>The predictable movement of a fighter in the air, seen from the side. Heights are those of the feet.</summary>
/// <param name="ExtraGravity">From 0 to 1, where 1 adds 100 to the gravity. Grows while the fighter is in the air.</param>
public readonly record struct Flight(float Z, float Y, float SpeedZ, float SpeedY, float ExtraGravity)
{
    private const float JumpSpeed = 25;
    private const float Gravity = 20;
    private const float Drag = 3.3f;
    private const float SteeringForce = 120;
    private const float MaxSpeed = 8;

    public static Flight Jump(float z, float y, float speedZ) => new(z, y, speedZ, JumpSpeed, 0.35f);

    /// <summary>A jump off a wall, away from it.</summary>
    public static Flight WallJump(float z, float y, int wallSide) => new(z, y, wallSide * -0.75f * JumpSpeed, 1.2f * JumpSpeed, 0.35f);

    public static Flight Fall(float z, float y, float speedZ) => new(z, y, speedZ, 0, 0);

    /// <param name="stick">The direction in which the fighter steers: -1, 0 or 1.</param>
    public Flight Predict(float time, int stick)
    {
        var push = stick == 0 ? 0 : stick * Math.Clamp(SteeringForce * (1 - SpeedZ * stick / MaxSpeed), 0, SteeringForce / 2);
        var speedZ = (SpeedZ + push * time) / (1 + Drag * time);
        var speedY = (SpeedY - (Gravity + 100 * ExtraGravity) * time) / (1 + Drag * time);
        return new Flight(Z + speedZ * time, Y + speedY * time, speedZ, speedY, Math.Min(1, ExtraGravity + time));
    }

    /// <summary>The direction in which to steer for a landing at this position. It becomes 0 early, because fighters drift on.</summary>
    public int GetSteeringDirection(float z)
    {
        var distance = z - (Z + SpeedZ * 0.15f);
        return Math.Abs(distance) < 0.2f ? 0 : Math.Sign(distance);
    }
}
