/*
 * Builds a joint out of separate settings for three directions and three rotations. The setters
 * pass through Set in the base class, which rejects unusable numbers and queues the joint, so a
 * group of changes leads to one rebuild. When the queued joint is built, Build turns the two axis
 * settings into three perpendicular world directions and hands them to ConstrainPosition and
 * ConstrainRotation. Both look for a combination that a single constraint can hold and otherwise
 * combine several. Changing these settings keeps the rest pose, so angles are still measured from
 * the same zero.
 */
using Jitter2.Dynamics.Constraints;

namespace EngineApi;

/// <summary>
/// A joint with six axes, each locked, limited or free. X is <see cref="Joint.axis"/>, y is <see cref="secondaryAxis"/>.
/// Limits apply in both directions, so their sign doesn't matter. Only angular x has a low and a high limit: if they differ, their signs matter.
/// </summary>
public sealed class ConfigurableJoint : Joint
{
    /// <summary>
    /// Needs neither unit length nor a right angle to the main axis: Build uses it only to choose
    /// the side on which y lies.
    /// </summary>
    private Vector3 _secondaryAxis = Vector3.up;
    /// <summary>
    /// The initial value must be written out, since the enum's zero value is Locked. With all six
    /// motions free, Build creates no constraint at all.
    /// </summary>
    private ConfigurableJointMotion _xMotion = ConfigurableJointMotion.Free;
    private ConfigurableJointMotion _yMotion = ConfigurableJointMotion.Free;
    private ConfigurableJointMotion _zMotion = ConfigurableJointMotion.Free;
    private ConfigurableJointMotion _angularXMotion = ConfigurableJointMotion.Free;
    private ConfigurableJointMotion _angularYMotion = ConfigurableJointMotion.Free;
    private ConfigurableJointMotion _angularZMotion = ConfigurableJointMotion.Free;
    private float _linearLimit;
    /// <summary>
    /// The two angular x limits may be set in either order, because ConstrainRotation sorts them.
    /// Equal values mean a symmetric range.
    /// </summary>
    private float _lowAngularXLimit;
    private float _highAngularXLimit;
    private float _angularYLimit;
    private float _angularZLimit;
    private JointProjectionMode _projectionMode;

    public Vector3 secondaryAxis
    {
        get => _secondaryAxis;
        set => Set(ref _secondaryAxis, value);
    }

    public ConfigurableJointMotion xMotion
    {
        get => _xMotion;
        set => Set(ref _xMotion, value);
    }

    public ConfigurableJointMotion yMotion
    {
        get => _yMotion;
        set => Set(ref _yMotion, value);
    }

    public ConfigurableJointMotion zMotion
    {
        get => _zMotion;
        set => Set(ref _zMotion, value);
    }

    public ConfigurableJointMotion angularXMotion
    {
        get => _angularXMotion;
        set => Set(ref _angularXMotion, value);
    }

    public ConfigurableJointMotion angularYMotion
    {
        get => _angularYMotion;
        set => Set(ref _angularYMotion, value);
    }

    public ConfigurableJointMotion angularZMotion
    {
        get => _angularZMotion;
        set => Set(ref _angularZMotion, value);
    }

    /// <summary>The maximum distance between the anchors along limited axes.</summary>
    public float linearLimit
    {
        get => _linearLimit;
        set => Set(ref _linearLimit, value);
    }

    /// <summary>Degrees, like the other angular limits.</summary>
    public float lowAngularXLimit
    {
        get => _lowAngularXLimit;
        set => Set(ref _lowAngularXLimit, value);
    }

    public float highAngularXLimit
    {
        get => _highAngularXLimit;
        set => Set(ref _highAngularXLimit, value);
    }

    public float angularYLimit
    {
        get => _angularYLimit;
        set => Set(ref _angularYLimit, value);
    }

    public float angularZLimit
    {
        get => _angularZLimit;
        set => Set(ref _angularZLimit, value);
    }

    /// <summary>Whether errors are corrected faster: anchors that were pulled apart meet again within a few steps.</summary>
    public JointProjectionMode projectionMode
    {
        get => _projectionMode;
        set => Set(ref _projectionMode, value);
    }

    /// <summary>
    /// Anchor and rotation describe the rest pose in world space, so the axes computed here are
    /// world directions too.
    /// </summary>
    private protected override void Build(Vector3 anchor, Quaternion rotation)
    {
        var x = rotation * axis.normalized;
        // The cross product is perpendicular to both axes. With the default axes, x = (1, 0, 0)
        // and up give z = (0, 0, 1), and then y = (0, 1, 0).
        var z = Vector3.Cross(x, rotation * _secondaryAxis).normalized;
        // A secondary axis that is zero or parallel to x leaves no direction for z, so a
        // substitute is crossed with x. Up serves unless x is itself nearly vertical: for x = (0,
        // 1, 0), right is used and z becomes (0, 0, -1).
        if (z == Vector3.zero)
        {
            z = Vector3.Cross(x, Math.Abs(x.y) < 0.9f ? Vector3.up : Vector3.right).normalized;
        }
        // Recomputed instead of taken from the secondary axis, so that the three directions are at
        // right angles even if the settings aren't.
        var y = Vector3.Cross(z, x);
        ConstrainPosition(anchor, x, y, z);
        ConstrainRotation(x, y, z);
    }

    /// <summary>
    /// The base class calls this for the constraints that it creates, so projection speeds up
    /// positions and angles alike. At 0.6, 0.4 of a gap remains after a step and about 0.06 after
    /// three; at the default 0.3 it would be 0.34.
    /// </summary>
    private protected override float GetBias(float bias) => _projectionMode == JointProjectionMode.None ? bias : Math.Max(bias, 0.6f);

    private void ConstrainPosition(Vector3 anchor, Vector3 x, Vector3 y, Vector3 z)
    {
        var limit = Math.Abs(_linearLimit);
        // One ball socket holds the point in all three directions, so it takes the place of three
        // planes.
        if (IsLocked(_xMotion, limit) && IsLocked(_yMotion, limit) && IsLocked(_zMotion, limit))
        {
            LockPoint(anchor);
            return;
        }
        // Each direction is limited by itself, so the anchor moves within a box, not a sphere:
        // with a limit of 1 on all three, a corner is about 1.73 away.
        ConstrainAxis(anchor, x, _xMotion, limit);
        ConstrainAxis(anchor, y, _yMotion, limit);
        ConstrainAxis(anchor, z, _zMotion, limit);
    }

    private void ConstrainAxis(Vector3 anchor, Vector3 axis, ConfigurableJointMotion motion, float limit)
    {
        if (motion == ConfigurableJointMotion.Free)
        {
            return;
        }
        var plane = CreateConstraint<PointOnPlane>();
        // Both anchors are the same point because the bodies are at rest here, so the distance
        // along the axis starts at 0 and the limit extends equally to both sides.
        plane.Initialize(axis.ToJitter(), anchor.ToJitter(), anchor.ToJitter(), IsLocked(motion, limit) ? LinearLimit.Fixed : new LinearLimit(-limit, limit));
        plane.Softness = softness;
        plane.Bias = GetBias(bias);
    }

    private void ConstrainRotation(Vector3 x, Vector3 y, Vector3 z)
    {
        var (low, high) = (Math.Min(_lowAngularXLimit, _highAngularXLimit), Math.Max(_lowAngularXLimit, _highAngularXLimit));
        // Equal limits would leave no range, so they are mirrored: 30 and 30 become -30 to 30. Two
        // zeros stay zero, which makes a limited x axis count as locked below.
        if (low == high)
        {
            (low, high) = (-Math.Abs(low), Math.Abs(low));
        }
        var (yLimit, zLimit) = (Math.Abs(_angularYLimit), Math.Abs(_angularZLimit));
        var (xLocked, yLocked, zLocked) = (IsLocked(_angularXMotion, high - low), IsLocked(_angularYMotion, yLimit), IsLocked(_angularZMotion, zLimit));
        // With two or three axes locked, one constraint is enough. The other combinations match no
        // case and continue below with a twist and a cone.
        switch (xLocked, yLocked, zLocked)
        {
            case (true, true, true):
                LockRotation();
                return;
            case (false, true, true):
                ConstrainToHinge(x, _angularXMotion == ConfigurableJointMotion.Free ? AngularLimit.Full : AngularLimit.FromDegree(low, high));
                return;
            case (true, false, true):
                ConstrainToHinge(y, _angularYMotion == ConfigurableJointMotion.Free ? AngularLimit.Full : AngularLimit.FromDegree(-yLimit, yLimit));
                return;
            case (true, true, false):
                ConstrainToHinge(z, _angularZMotion == ConfigurableJointMotion.Free ? AngularLimit.Full : AngularLimit.FromDegree(-zLimit, zLimit));
                return;
        }
        // The twist limits only the turn about x; how far x itself may lean is left to the cone.
        if (_angularXMotion != ConfigurableJointMotion.Free)
        {
            ConstrainTwist(x, xLocked ? AngularLimit.Fixed : AngularLimit.FromDegree(low, high));
        }
        if (_angularYMotion != ConfigurableJointMotion.Free || _angularZMotion != ConfigurableJointMotion.Free)
        {
            // A rotation about z moves the x axis toward y, one about y moves it toward z.
            var cone = CreateConstraint<EllipticalConeLimit>();
            // This is why the z limit is passed with the y direction. With a y limit of 20 and a z
            // limit of 40, x can lean 40 degrees toward y but 20 toward z.
            cone.Initialize(x.ToJitter(), y.ToJitter(), GetConeLimit(_angularZMotion, zLimit), GetConeLimit(_angularYMotion, yLimit));
            cone.Softness = angularSoftness;
            cone.Bias = GetBias(angularBias);
        }
    }

    /// <summary>
    /// The cone always keeps an opening of at least half a degree, even for a locked axis, and
    /// stays below 180. A limit of 0 thus becomes 0.5 and one of 200 becomes 179.
    /// </summary>
    private static AngularLimit GetConeLimit(ConfigurableJointMotion motion, float limit) => motion switch
    {
        ConfigurableJointMotion.Free => AngularLimit.FromDegree(0, 179),
        ConfigurableJointMotion.Locked => AngularLimit.FromDegree(0, 0.5f),
        _ => AngularLimit.FromDegree(0, Math.Clamp(limit, 0.5f, 179)),
    };

    /// <summary>
    /// A limited axis without any range is treated as locked, so that it can use the simpler
    /// constraints. The comparison is exact: a limit of 0.001 still counts as limited.
    /// </summary>
    private static bool IsLocked(ConfigurableJointMotion motion, float limit) =>
        motion == ConfigurableJointMotion.Locked || motion == ConfigurableJointMotion.Limited && limit == 0;
}
