namespace EngineApi;

/// <summary>Connects two bodies rigidly in their current poses.</summary>
public sealed class FixedJoint : Joint
{
    private protected override void Build(Vector3 anchor, Quaternion rotation)
    {
        LockPoint(anchor);
        LockRotation();
    }
}
