using Jitter2.Dynamics.Constraints;
using JBody = Jitter2.Dynamics.RigidBody;

namespace EngineApi;

/// <summary>
/// Connects the body of its object to another one, or to the world. Angles are relative to the poses of both when the joint is
/// built, in the first physics step in which both exist. A joint is destroyed with either of its bodies.
/// </summary>
[RequireComponent(typeof(Rigidbody))]
public abstract class Joint : Component
{
    private readonly List<Constraint> _constraints = new(3);
    private Rigidbody? _connectedBody;
    private Vector3 _anchor;
    private Vector3 _axis = Vector3.right;
    private Vector3 _connectedAnchor;
    private bool _autoConfigureConnectedAnchor = true;
    private float _softness;
    private float _bias = 0.3f;
    private float _angularSoftness = 0.001f;
    private float _angularBias = 0.2f;
    private bool _isLive;
    private bool _changed;
    private Rigidbody? _body;
    // The rotation of this body relative to the other one when all angles are 0.
    private Quaternion? _rest;

    /// <summary>The other body; null for the world.</summary>
    public Rigidbody? connectedBody
    {
        get => _connectedBody;
        set
        {
            _connectedBody = value;
            _rest = null;
            MarkChanged();
        }
    }

    /// <summary>The point that is connected, in the object's own space.</summary>
    public Vector3 anchor
    {
        get => _anchor;
        set
        {
            _rest = null;
            Set(ref _anchor, value);
        }
    }

    /// <summary>The joint's main axis, in the object's own space.</summary>
    public Vector3 axis
    {
        get => _axis;
        set => Set(ref _axis, value);
    }

    /// <summary>Whether the other body is connected at the point where the anchor is when the joint is built.</summary>
    public bool autoConfigureConnectedAnchor
    {
        get => _autoConfigureConnectedAnchor;
        set => Set(ref _autoConfigureConnectedAnchor, value);
    }

    /// <summary>The point of the other body that is connected to the anchor, in its own space, or in the world if there is no other body.</summary>
    public Vector3 connectedAnchor
    {
        get => _connectedAnchor;
        set => Set(ref _connectedAnchor, value);
    }

    /// <summary>Whether the two bodies can still collide.</summary>
    public bool enableCollision { get; set; }

    /// <summary>How far the anchor yields to a force; 0 for not at all.</summary>
    public float softness
    {
        get => _softness;
        set => Set(ref _softness, value);
    }

    /// <summary>The fraction of a gap that is closed in one step.</summary>
    public float bias
    {
        get => _bias;
        set => Set(ref _bias, value);
    }

    /// <summary>How much the angular limits yield.</summary>
    public float angularSoftness
    {
        get => _angularSoftness;
        set => Set(ref _angularSoftness, value);
    }

    /// <summary>The fraction of an angular error that is corrected in one step.</summary>
    public float angularBias
    {
        get => _angularBias;
        set => Set(ref _angularBias, value);
    }

    internal bool KeepsApart(Rigidbody other) =>
        !enableCollision && (ReferenceEquals(other, _connectedBody) || ReferenceEquals(other, _body));

    /// <summary>Null for the world.</summary>
    internal Rigidbody? OtherThan(Rigidbody end) => ReferenceEquals(end, _body) ? _connectedBody : _body;

    /// <summary>Creates the constraints. Both bodies are in the poses in which all angles are 0, with the anchors at the same point.</summary>
    private protected abstract void Build(Vector3 anchor, Quaternion rotation);

    private protected T Make<T>() where T : Constraint, new()
    {
        var constraint = Physics.module.world.CreateConstraint<T>(_connectedBody?.solid ?? Physics.module.world.NullBody, _body!.solid!);
        _constraints.Add(constraint);
        return constraint;
    }

    private protected void HoldPoint(Vector3 point)
    {
        var socket = Make<BallSocket>();
        socket.Initialize(point.ToJitter());
        socket.Softness = _softness;
        socket.Bias = StrengthOf(_bias);
    }

    private protected void HoldRotation()
    {
        var angle = Make<FixedAngle>();
        angle.Initialize();
        angle.Softness = _angularSoftness;
        angle.Bias = StrengthOf(_angularBias);
    }

    /// <summary>Allows only rotations about one axis, with limits in degrees.</summary>
    private protected void HoldHinge(Vector3 axis, AngularLimit limit)
    {
        var hinge = Make<HingeAngle>();
        hinge.Initialize(axis.ToJitter(), limit);
        hinge.Softness = hinge.LimitSoftness = _angularSoftness;
        hinge.Bias = hinge.LimitBias = StrengthOf(_angularBias);
    }

    private protected void HoldTwist(Vector3 axis, AngularLimit limit)
    {
        var twist = Make<TwistAngle>();
        twist.Initialize(axis.ToJitter(), axis.ToJitter(), limit);
        twist.Softness = _angularSoftness;
        twist.Bias = StrengthOf(_angularBias);
    }

    /// <summary>The fraction of an error that is corrected in a step.</summary>
    private protected virtual float StrengthOf(float bias) => bias;

    private protected void Set<T>(ref T field, T value)
    {
        if (value is float number && !FiniteCheck.Accept(number, "joint setting", this)
            || value is Vector3 vector && !FiniteCheck.Accept(vector, "joint setting", this))
        {
            return;
        }
        field = value;
        MarkChanged();
    }

    private protected void MarkChanged()
    {
        if (_isLive && !_changed)
        {
            _changed = true;
            Physics.module.changedJoints.Add(this);
        }
    }

    private protected override void OnWorkingStarted()
    {
        _isLive = true;
        MarkChanged();
    }

    private protected override void OnWorkingStopped()
    {
        Release();
        _isLive = false;
    }

    /// <summary>Called when one of the bodies is deactivated; the joint is built again when it comes back.</summary>
    internal void Release()
    {
        TakeDown();
        MarkChanged();
    }

    /// <summary>False while it has to wait for a body.</summary>
    internal bool TryBuild()
    {
        if (!_isLive)
        {
            _changed = false;
            return true;
        }
        if (_connectedBody is { isDestroyed: true } || GetComponent<Rigidbody>() == null)
        {
            _changed = false;
            Destroy(this);
            return true;
        }
        TakeDown();
        _body = GetComponent<Rigidbody>();
        // A body that is being carried is only connected to the world when it is released.
        var isCarried = _rest is null && _connectedBody == null && _body!.isKinematic;
        if (isCarried || _body!.solid is null || _connectedBody is { solid: null } || ReferenceEquals(_body, _connectedBody))
        {
            _body = null;
            return false;
        }
        _changed = false;
        _body.joints.Add(this);
        _connectedBody?.joints.Add(this);
        BuildAtRest(_body.solid);
        _body.WakeUp();
        _connectedBody?.WakeUp();
        return true;
    }

    private void BuildAtRest(JBody own)
    {
        var otherRotation = _connectedBody == null ? Quaternion.identity : _connectedBody.transform.rotation;
        if (_rest is null)
        {
            _rest = Quaternion.Inverse(otherRotation) * transform.rotation;
            if (_autoConfigureConnectedAnchor)
            {
                var held = transform.TransformPoint(_anchor);
                _connectedAnchor = _connectedBody == null ? held : _connectedBody.transform.InverseTransformPoint(held);
            }
        }
        var point = _connectedBody == null ? _connectedAnchor : _connectedBody.transform.TransformPoint(_connectedAnchor);
        var rotation = otherRotation * _rest.Value;
        if (!FiniteCheck.Accept(point, "joint", this))
        {
            return;
        }
        // The library measures the present poses, so the body takes its pose at rest for this moment.
        ref var data = ref own.Data;
        var (place, turn) = (data.Position, data.Orientation);
        data.Orientation = rotation.ToJitter();
        data.Position = (point - rotation * (Vector3.Scale(_anchor, transform.lossyScale) - _body!.centerOfMass)).ToJitter();
        Build(point, rotation);
        data = ref own.Data;
        (data.Position, data.Orientation) = (place, turn);
    }

    private void TakeDown()
    {
        foreach (var constraint in _constraints)
        {
            if (constraint.IsValid)
            {
                Physics.module.world.Remove(constraint);
            }
        }
        _constraints.Clear();
        _body?.joints.Remove(this);
        _connectedBody?.joints.Remove(this);
        _body = null;
    }
}
