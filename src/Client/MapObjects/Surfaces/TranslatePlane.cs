namespace Client.MapObjects;

/// <summary>A conveyor belt: the top runs one way, the underside the other way, the ends up or down.</summary>
public sealed class TranslatePlane : Conveyor
{
    protected override Vector3 GetAcceleration(Vector3 normal)
    {
        var (up, along) = (transform.up, LevelPlane.GetLevelAxis(transform));
        var push = Vector3.Angle(up, normal) switch
        {
            > 170 => -along,
            < 10 => along,
            > 80 and < 100 => up * (up.z < 0 == normal.z < 0 ? -1 : 1),
            _ => Vector3.zero,
        };
        return push * (force * dir);
    }
}
