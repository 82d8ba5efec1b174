using Jitter2.Dynamics.Constraints;

namespace EngineApi;

/// <summary>
/// A ball joint as in shoulders and necks: the body's axis stays within a cone that is fixed to the other body, and the rotation of
/// the body about its axis is limited.
/// </summary>
public sealed class ConeJoint : Joint
{
    private Vector3 _coneAxis;
    private float _coneAngle = 45;
    private float _twistAngle = 20;

    /// <summary>The middle of the cone, relative to this body at rest; zero for the joint's axis.</summary>
    public Vector3 coneAxis
    {
        get => _coneAxis;
        set => Set(ref _coneAxis, value);
    }

    /// <summary>Degrees from the middle of the cone to its surface.</summary>
    public float coneAngle
    {
        get => _coneAngle;
        set => Set(ref _coneAngle, value);
    }

    /// <summary>Degrees to either side.</summary>
    public float twistAngle
    {
        get => _twistAngle;
        set => Set(ref _twistAngle, value);
    }

    private protected override void Build(Vector3 anchor, Quaternion rotation)
    {
        LockPoint(anchor);
        var own = rotation * axis;
        var cone = CreateConstraint<ConeLimit>();
        cone.Initialize(
            (_coneAxis == Vector3.zero ? own : rotation * _coneAxis).ToJitter(),
            own.ToJitter(),
            AngularLimit.FromDegree(0, Math.Clamp(Math.Abs(_coneAngle), 0.1f, 180)));
        cone.Softness = angularSoftness;
        cone.Bias = GetBias(angularBias);
        ConstrainTwist(own, AngularLimit.FromDegree(-Math.Abs(_twistAngle), Math.Abs(_twistAngle)));
    }
}
