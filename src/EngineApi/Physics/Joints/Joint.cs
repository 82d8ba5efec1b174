using Jitter2.Dynamics.Constraints;
using JBody = Jitter2.Dynamics.RigidBody;

namespace EngineApi;

/// <summary>
/// Connects the body of its object to another one, or to the world. Angles are relative to the poses of both in the first physics step in which both are
/// active; they are measured anew when the anchor or the other body is set. A joint is destroyed with either of its bodies.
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
    private bool _isRegistered;
    private bool _isChangePending;
    private Rigidbody? _body;
    // The rotation of this body relative to the other one when all angles are 0.
    private Quaternion? _restRotation;

    /// <summary>The other body; null for the world.</summary>
    public Rigidbody? connectedBody
    {
        get => _connectedBody;
        set
        {
            _connectedBody = value;
            _restRotation = null;
            MarkChanged();
        }
    }

    /// <summary>The point that is connected, in the object's own space.</summary>
    public Vector3 anchor
    {
        get => _anchor;
        set
        {
            _restRotation = null;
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

    /// <summary>The point that is connected to the anchor, in the other body's space; in the world's if there is no other body.</summary>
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

    internal bool DisablesCollisionWith(Rigidbody other) =>
        !enableCollision && (ReferenceEquals(other, _connectedBody) || ReferenceEquals(other, _body));

    /// <summary>Null for the world.</summary>
    internal Rigidbody? GetOtherBody(Rigidbody body) => ReferenceEquals(body, _body) ? _connectedBody : _body;

    /// <summary>Creates the constraints. Both bodies are in the poses in which all angles are 0, with the anchors at the same point.</summary>
    private protected abstract void Build(Vector3 anchor, Quaternion rotation);

    private protected T CreateConstraint<T>() where T : Constraint, new()
    {
        var constraint = Physics.module.world.CreateConstraint<T>(_connectedBody?.libraryBody ?? Physics.module.world.NullBody, _body!.libraryBody!);
        _constraints.Add(constraint);
        return constraint;
    }

    private protected void LockPoint(Vector3 point)
    {
        var socket = CreateConstraint<BallSocket>();
        socket.Initialize(point.ToJitter());
        socket.Softness = _softness;
        socket.Bias = GetBias(_bias);
    }

    private protected void LockRotation()
    {
        var angle = CreateConstraint<FixedAngle>();
        angle.Initialize();
        angle.Softness = _angularSoftness;
        angle.Bias = GetBias(_angularBias);
    }

    /// <summary>Allows only rotations about one axis, within a limit.</summary>
    private protected void ConstrainToHinge(Vector3 axis, AngularLimit limit)
    {
        var hinge = CreateConstraint<HingeAngle>();
        hinge.Initialize(axis.ToJitter(), limit);
        hinge.Softness = hinge.LimitSoftness = _angularSoftness;
        hinge.Bias = hinge.LimitBias = GetBias(_angularBias);
    }

    private protected void ConstrainTwist(Vector3 axis, AngularLimit limit)
    {
        var twist = CreateConstraint<TwistAngle>();
        twist.Initialize(axis.ToJitter(), axis.ToJitter(), limit);
        twist.Softness = _angularSoftness;
        twist.Bias = GetBias(_angularBias);
    }

    /// <summary>The bias that is used. Joints can override it to correct errors faster.</summary>
    private protected virtual float GetBias(float bias) => bias;

    private protected void Set<T>(ref T field, T value)
    {
        if (value is float number && !FiniteCheck.Validate(number, "joint setting", this)
            || value is Vector3 vector && !FiniteCheck.Validate(vector, "joint setting", this))
        {
            return;
        }
        field = value;
        MarkChanged();
    }

    private protected void MarkChanged()
    {
        if (_isRegistered && !_isChangePending)
        {
            _isChangePending = true;
            Physics.module.changedJoints.Add(this);
        }
    }

    private protected override void OnActivated()
    {
        _isRegistered = true;
        MarkChanged();
    }

    private protected override void OnDeactivated()
    {
        Release();
        _isRegistered = false;
    }

    /// <summary>Removes the joint from the physics library. It is built again before the next step, or once both bodies are active.</summary>
    internal void Release()
    {
        RemoveConstraints();
        MarkChanged();
    }

    /// <summary>False while it has to wait for a body.</summary>
    internal bool TryBuild()
    {
        if (!_isRegistered)
        {
            _isChangePending = false;
            return true;
        }
        if (_connectedBody is { isDestroyed: true } || GetComponent<Rigidbody>() == null)
        {
            _isChangePending = false;
            Destroy(this);
            return true;
        }
        RemoveConstraints();
        _body = GetComponent<Rigidbody>();
        // A kinematic body may still be moved, so it is only connected to the world when it becomes dynamic.
        var mayStillMove = _restRotation is null && _connectedBody == null && _body!.isKinematic;
        if (mayStillMove || _body!.libraryBody is null || _connectedBody is { libraryBody: null } || ReferenceEquals(_body, _connectedBody))
        {
            _body = null;
            return false;
        }
        _isChangePending = false;
        _body.joints.Add(this);
        _connectedBody?.joints.Add(this);
        BuildAtRest(_body.libraryBody);
        _body.WakeUp();
        _connectedBody?.WakeUp();
        return true;
    }

    private void BuildAtRest(JBody own)
    {
        var otherRotation = _connectedBody == null ? Quaternion.identity : _connectedBody.transform.rotation;
        if (_restRotation is null)
        {
            _restRotation = Quaternion.Inverse(otherRotation) * transform.rotation;
            if (_autoConfigureConnectedAnchor)
            {
                var anchorPosition = transform.TransformPoint(_anchor);
                _connectedAnchor = _connectedBody == null ? anchorPosition : _connectedBody.transform.InverseTransformPoint(anchorPosition);
            }
        }
        var point = _connectedBody == null ? _connectedAnchor : _connectedBody.transform.TransformPoint(_connectedAnchor);
        var rotation = otherRotation * _restRotation.Value;
        if (!FiniteCheck.Validate(point, "joint", this))
        {
            return;
        }
        // The library measures the current poses, so the body takes its pose at rest for this moment.
        ref var data = ref own.Data;
        var (oldPosition, oldOrientation) = (data.Position, data.Orientation);
        data.Orientation = rotation.ToJitter();
        data.Position = (point - rotation * (Vector3.Scale(_anchor, transform.lossyScale) - _body!.centerOfMass)).ToJitter();
        Build(point, rotation);
        data = ref own.Data;
        (data.Position, data.Orientation) = (oldPosition, oldOrientation);
    }

    private void RemoveConstraints()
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
