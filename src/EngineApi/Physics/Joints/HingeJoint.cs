using Jitter2.Dynamics.Constraints;

namespace EngineApi;

/// <summary>Lets the body turn about one axis only, like a door.</summary>
public sealed class HingeJoint : Joint
{
    private bool _useLimits;
    private float _minAngle;
    private float _maxAngle;

    public bool useLimits
    {
        get => _useLimits;
        set => Set(ref _useLimits, value);
    }

    /// <summary>In degrees about the axis, relative to the other body. If the body starts outside of the limits, it is moved into them.</summary>
    public float minAngle
    {
        get => _minAngle;
        set => Set(ref _minAngle, value);
    }

    public float maxAngle
    {
        get => _maxAngle;
        set => Set(ref _maxAngle, value);
    }

    private protected override void Build(Vector3 anchor, Quaternion rotation)
    {
        LockPoint(anchor);
        ConstrainToHinge(rotation * axis, _useLimits
            ? AngularLimit.FromDegree(Math.Min(_minAngle, _maxAngle), Math.Max(_minAngle, _maxAngle))
            : AngularLimit.Full);
    }
}
