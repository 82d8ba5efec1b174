namespace EngineApi;

/// <summary>Welds the two bodies together as they stand.</summary>
public sealed class FixedJoint : Joint
{
    private protected override void Build(Vector3 anchor, Quaternion rotation)
    {
        HoldPoint(anchor);
        HoldRotation();
    }
}
