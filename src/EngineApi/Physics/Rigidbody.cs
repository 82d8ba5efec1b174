using Jitter2.Dynamics;
using Jitter2.LinearMath;
using JBody = Jitter2.Dynamics.RigidBody;

namespace EngineApi;

/// <summary>
/// Makes an object and the colliders below it one body that moves by the rules of physics. A kinematic body is moved by the game
/// instead, and pushes and carries others on its way.
/// </summary>
public sealed class Rigidbody : Component
{
    /// <summary>A kinematic body that goes farther than this in one step has jumped and pushes nobody on the way.</summary>
    private const float LongestStep = 3;

    private float _mass = 1;
    private float _drag;
    private float _angularDrag = 0.05f;
    private float _maxAngularVelocity = 100;
    private bool _isKinematic;
    private bool _continuousCollision;
    private bool _canSleep = true;
    private bool _interpolate = true;
    private RigidbodyConstraints _constraints;
    private Vector3 _centerOfMass;
    private Vector3 _inertiaTensor = Vector3.one;
    private bool _automaticCenterOfMass = true;
    private bool _automaticInertiaTensor = true;

    // 1 for each axis that isn't frozen, else 0.
    private Vector3 _freeDirections = Vector3.one;
    private Vector3 _freeTurns = Vector3.one;

    private Vector3 _velocity;
    private Vector3 _angularVelocity;
    private bool _changed;
    private bool _wasTorn;
    private int _seenVersion;
    private int _frameVersion;
    private Vector3 _scale;
    // What the game has asked for since the last step: spread over the next one, and at once at its start.
    private Vector3 _push;
    private Vector3 _spin;
    private Vector3 _kick;
    private Vector3 _spinKick;
    // Where a kinematic body was at the end of the last step.
    private Vector3 _lastPosition;
    private Quaternion _lastRotation;

    public float mass
    {
        get => _mass;
        set
        {
            if (FiniteCheck.Accept(value, "mass", this))
            {
                _mass = Math.Clamp(value, 1e-4f, 1e7f);
                MarkChanged();
            }
        }
    }

    /// <summary>The part of the speed that is lost in a second, for small values.</summary>
    public float drag
    {
        get => _drag;
        set => _drag = FiniteCheck.Accept(value, "drag", this) ? Math.Max(0, value) : _drag;
    }

    public float angularDrag
    {
        get => _angularDrag;
        set => _angularDrag = FiniteCheck.Accept(value, "drag", this) ? Math.Max(0, value) : _angularDrag;
    }

    public bool useGravity { get; set; } = true;

    /// <summary>Switching it on or off brings the body to rest.</summary>
    public bool isKinematic
    {
        get => _isKinematic;
        set
        {
            if (_isKinematic == value)
            {
                return;
            }
            if (solid is not null)
            {
                module.Sync();
            }
            _isKinematic = value;
            _velocity = _angularVelocity = Vector3.zero;
            ForgetForces();
            if (solid is not null)
            {
                ApplyMotionType();
            }
        }
    }

    /// <summary>Units a second, of the centre of mass. A new value holds at once, or from when the object is activated; a kinematic body only tells how it was moved.</summary>
    public Vector3 velocity
    {
        get => solid is null ? _velocity : solid.Data.Velocity.ToEngine();
        set
        {
            if (_isKinematic || !FiniteCheck.Accept(value, "velocity", this))
            {
                return;
            }
            _velocity = value;
            if (solid is not null)
            {
                solid.Velocity = value.ToJitter();
            }
        }
    }

    /// <summary>Radians a second about each world axis.</summary>
    public Vector3 angularVelocity
    {
        get => solid is null ? _angularVelocity : solid.Data.AngularVelocity.ToEngine();
        set
        {
            if (_isKinematic || !FiniteCheck.Accept(value, "angular velocity", this))
            {
                return;
            }
            _angularVelocity = Vector3.ClampMagnitude(value, _maxAngularVelocity);
            if (solid is not null)
            {
                solid.AngularVelocity = _angularVelocity.ToJitter();
            }
        }
    }

    /// <summary>Radians a second.</summary>
    public float maxAngularVelocity
    {
        get => _maxAngularVelocity;
        set => _maxAngularVelocity = FiniteCheck.Accept(value, "angular velocity", this) ? Math.Max(0, value) : _maxAngularVelocity;
    }

    public RigidbodyConstraints constraints
    {
        get => _constraints;
        set
        {
            _constraints = value;
            _freeDirections = new Vector3(
                IsFree(RigidbodyConstraints.FreezePositionX), IsFree(RigidbodyConstraints.FreezePositionY), IsFree(RigidbodyConstraints.FreezePositionZ));
            _freeTurns = new Vector3(
                IsFree(RigidbodyConstraints.FreezeRotationX), IsFree(RigidbodyConstraints.FreezeRotationY), IsFree(RigidbodyConstraints.FreezeRotationZ));
            ApplyConstraints();
        }
    }

    [NotCopied]
    public bool freezeRotation
    {
        get => (_constraints & RigidbodyConstraints.FreezeRotation) == RigidbodyConstraints.FreezeRotation;
        set => constraints = value ? _constraints | RigidbodyConstraints.FreezeRotation : _constraints & ~RigidbodyConstraints.FreezeRotation;
    }

    /// <summary>In the body's own directions, but in units of the world. Set it to have a point of your own.</summary>
    public Vector3 centerOfMass
    {
        get
        {
            SyncOwn();
            return _centerOfMass;
        }
        set
        {
            if (FiniteCheck.Accept(value, "centre of mass", this))
            {
                _centerOfMass = value;
                _automaticCenterOfMass = false;
                MarkChanged();
            }
        }
    }

    /// <summary>True while the centre of mass follows from the colliders.</summary>
    public bool automaticCenterOfMass
    {
        get => _automaticCenterOfMass;
        set
        {
            _automaticCenterOfMass = value;
            MarkChanged();
        }
    }

    /// <summary>How hard it is to turn the body about each of its own axes. Set it to have values of your own.</summary>
    public Vector3 inertiaTensor
    {
        get
        {
            SyncOwn();
            return _inertiaTensor;
        }
        set
        {
            if (FiniteCheck.Accept(value, "inertia", this))
            {
                _inertiaTensor = Vector3.Max(value, Vector3.one * 1e-6f);
                _automaticInertiaTensor = false;
                MarkChanged();
            }
        }
    }

    /// <summary>True while the inertia follows from the colliders and the mass.</summary>
    public bool automaticInertiaTensor
    {
        get => _automaticInertiaTensor;
        set
        {
            _automaticInertiaTensor = value;
            MarkChanged();
        }
    }

    /// <summary>For small fast things that must not fly through thin walls. It is dear: switch it on only while it is needed.</summary>
    public bool continuousCollision
    {
        get => _continuousCollision;
        set
        {
            _continuousCollision = value;
            if (solid is not null)
            {
                solid.EnableCcd = value;
            }
        }
    }

    /// <summary>A body at rest sleeps, which costs nothing, until something touches or pushes it.</summary>
    public bool canSleep
    {
        get => _canSleep;
        set
        {
            _canSleep = value;
            ApplySleep();
        }
    }

    /// <summary>Drawn between its last two steps, so that it glides.</summary>
    public bool interpolate
    {
        get => _interpolate;
        set
        {
            _interpolate = value;
            if (solid is not null)
            {
                transform.isSmoothed = value;
            }
        }
    }

    /// <summary>Bodies of the same group pass through each other; 0 is no group. For the parts of one character.</summary>
    public int collisionGroup { get; set; }

    /// <summary>False lets it pass through everything and be seen by nothing but rays.</summary>
    public bool detectCollisions { get; set; } = true;

    [NotCopied]
    public Vector3 position
    {
        get => transform.position;
        set => transform.position = value;
    }

    [NotCopied]
    public Quaternion rotation
    {
        get => transform.rotation;
        set => transform.rotation = value;
    }

    public Vector3 worldCenterOfMass => transform.position + transform.rotation * centerOfMass;

    public bool IsSleeping() => solid is not null && !solid.IsActive;

    public void Sleep()
    {
        if (solid is not null)
        {
            velocity = angularVelocity = Vector3.zero;
            solid.SetActivationState(false);
        }
    }

    public void WakeUp() => solid?.SetActivationState(true);

    /// <summary>The same as to set the position: a kinematic body pushes what is in its way, another one jumps.</summary>
    public void MovePosition(Vector3 position) => transform.position = position;

    public void MoveRotation(Quaternion rotation) => transform.rotation = rotation;

    /// <summary>The speed of the point of the body that is at this place of the world.</summary>
    public Vector3 GetPointVelocity(Vector3 worldPoint) => velocity + Vector3.Cross(angularVelocity, worldPoint - worldCenterOfMass);

    /// <summary>Forces add up until the next physics step and act there.</summary>
    public void AddForce(Vector3 force, ForceMode mode = ForceMode.Force)
    {
        if (CanTakeForce(force))
        {
            switch (mode)
            {
                case ForceMode.Force:
                    _push += force * (Time.fixedDeltaTime / _mass);
                    break;
                case ForceMode.Acceleration:
                    _push += force * Time.fixedDeltaTime;
                    break;
                case ForceMode.Impulse:
                    _kick += force / _mass;
                    break;
                case ForceMode.VelocityChange:
                    _kick += force;
                    break;
            }
        }
    }

    public void AddForce(float x, float y, float z, ForceMode mode = ForceMode.Force) => AddForce(new Vector3(x, y, z), mode);

    public void AddRelativeForce(Vector3 force, ForceMode mode = ForceMode.Force) => AddForce(transform.rotation * force, mode);

    public void AddTorque(Vector3 torque, ForceMode mode = ForceMode.Force)
    {
        if (CanTakeForce(torque))
        {
            switch (mode)
            {
                case ForceMode.Force:
                    _spin += SpinFrom(torque) * Time.fixedDeltaTime;
                    break;
                case ForceMode.Acceleration:
                    _spin += torque * Time.fixedDeltaTime;
                    break;
                case ForceMode.Impulse:
                    _spinKick += SpinFrom(torque);
                    break;
                case ForceMode.VelocityChange:
                    _spinKick += torque;
                    break;
            }
        }
    }

    public void AddTorque(float x, float y, float z, ForceMode mode = ForceMode.Force) => AddTorque(new Vector3(x, y, z), mode);

    public void AddRelativeTorque(Vector3 torque, ForceMode mode = ForceMode.Force) => AddTorque(transform.rotation * torque, mode);

    /// <summary>A force at a place of the world: away from the centre of mass it also turns the body.</summary>
    public void AddForceAtPosition(Vector3 force, Vector3 position, ForceMode mode = ForceMode.Force)
    {
        if (!CanTakeForce(force) || !FiniteCheck.Accept(position, "place", this))
        {
            return;
        }
        AddForce(force, mode);
        var torque = Vector3.Cross(position - worldCenterOfMass, force);
        switch (mode)
        {
            case ForceMode.Acceleration:
                AddTorque(torque * _mass, ForceMode.Force);
                break;
            case ForceMode.VelocityChange:
                AddTorque(torque * _mass, ForceMode.Impulse);
                break;
            default:
                AddTorque(torque, mode);
                break;
        }
    }

    /// <summary>
    /// Pushes the body away from a place, or towards it when the force is negative: fully there, not at all at the radius.
    /// A radius of 0 reaches everywhere with the full force.
    /// </summary>
    /// <param name="upwardsModifier">Pushes as if the explosion were so much lower: things are thrown up.</param>
    public void AddExplosionForce(
        float explosionForce, Vector3 explosionPosition, float explosionRadius, float upwardsModifier = 0, ForceMode mode = ForceMode.Force)
    {
        if (solid is null
            || !FiniteCheck.Accept(explosionForce + explosionRadius + upwardsModifier, "explosion", this)
            || !FiniteCheck.Accept(explosionPosition, "explosion", this))
        {
            return;
        }
        module.Sync();
        var nearest = worldCenterOfMass;
        var distance = float.PositiveInfinity;
        foreach (var part in parts)
        {
            var point = Physics.queries.ClosestPoint(part, explosionPosition);
            var away = (point - explosionPosition).magnitude;
            if (!part.isTrigger && away < distance)
            {
                (nearest, distance) = (point, away);
            }
        }
        if (float.IsInfinity(distance))
        {
            distance = (nearest - explosionPosition).magnitude;
        }
        if (explosionRadius > 0 && distance >= explosionRadius)
        {
            return;
        }
        if (distance < 1e-4f)
        {
            nearest = worldCenterOfMass;
        }
        var direction = (nearest - explosionPosition + Vector3.up * upwardsModifier).normalized;
        if (direction == Vector3.zero)
        {
            direction = Vector3.up;
        }
        var strength = explosionRadius > 0 ? explosionForce * (1 - distance / explosionRadius) : explosionForce;
        AddForceAtPosition(direction * strength, nearest, mode);
    }

    /// <summary>Its counterpart in the physics library, while it takes part.</summary>
    internal JBody? solid { get; private set; }

    internal List<Collider> parts { get; } = [];

    internal List<Joint> joints { get; } = [];

    /// <summary>The velocity with which it went into the present step, before anything was hit.</summary>
    internal Vector3 velocityBefore { get; private set; }

    private static PhysicsModule module => Physics.module;

    /// <summary>The nearest body on the object or above it.</summary>
    internal static Rigidbody? Find(Transform start)
    {
        for (var at = start; at is not null; at = at.parent)
        {
            foreach (var component in at.gameObject.components)
            {
                if (component is Rigidbody { solid: not null } found)
                {
                    return found;
                }
            }
        }
        return null;
    }

    internal bool IsJoinedTo(Rigidbody other)
    {
        foreach (var joint in joints)
        {
            if (joint.KeepsApart(other))
            {
                return true;
            }
        }
        return false;
    }

    private protected override void OnWorkingStarted()
    {
        solid = module.world.CreateRigidBody();
        solid.Damping = (0, 0);
        // Gravity comes with the other forces, so that a change of it holds at once.
        solid.AffectedByGravity = false;
        solid.EnableCcd = _continuousCollision;
        transform.isWatched = true;
        transform.isSmoothed = _interpolate;
        module.Add(this);
        Place();
        ApplyMotionType();
        ApplyConstraints();
        ApplySleep();
        if (!_isKinematic)
        {
            solid.Velocity = _velocity.ToJitter();
            solid.AngularVelocity = _angularVelocity.ToJitter();
        }
        TakeInColliders();
        MarkChanged();
    }

    private protected override void OnWorkingStopped()
    {
        _velocity = _angularVelocity = Vector3.zero;
        ForgetForces();
        ReleaseJoints();
        module.Remove(this);
        var lost = solid!;
        solid = null;
        foreach (var part in parts)
        {
            part.LoseBody();
        }
        parts.Clear();
        module.world.Remove(lost);
        transform.isSmoothed = false;
    }

    internal override void OnTreeChanged()
    {
        if (solid is not null)
        {
            // Bodies are written back in this order, and those above must come first.
            module.MoveToEnd(this);
        }
    }

    internal void MarkChanged()
    {
        if (solid is not null && !_changed)
        {
            _changed = true;
            module.changedBodies.Add(this);
        }
    }

    /// <summary>Puts shapes, mass and inertia together from the colliders.</summary>
    internal void ApplyChange()
    {
        _changed = false;
        if (solid is null)
        {
            return;
        }
        _scale = transform.lossyScale;
        var mass = 0f;
        var inertia = JSymmetricMatrix.Zero;
        var center = JVector.Zero;
        foreach (var part in parts)
        {
            part.MakePart(transform.position, transform.rotation);
            if (!part.isTrigger)
            {
                foreach (var shape in part.shapes)
                {
                    shape.CalculateMassInertia(out var shapeInertia, out var shapeCenter, out var shapeMass);
                    mass += shapeMass;
                    inertia += shapeInertia;
                    center += shapeMass * shapeCenter;
                }
            }
        }
        var hasMatter = mass > 1e-9f && float.IsFinite(mass);
        center = hasMatter ? center * (1 / mass) : JVector.Zero;
        if (_automaticCenterOfMass)
        {
            _lastPosition += _lastRotation * (center.ToEngine() - _centerOfMass);
            _centerOfMass = center.ToEngine();
        }
        if (hasMatter)
        {
            inertia = (inertia - mass * (center.LengthSquared() * JSymmetricMatrix.Identity - JSymmetricMatrix.Outer(center))) * (_mass / mass);
        }
        if (!_automaticInertiaTensor)
        {
            inertia = JSymmetricMatrix.CreateScale(_inertiaTensor.ToJitter());
        }
        else if (!hasMatter || !(inertia.Determinant() > 1e-18f))
        {
            inertia = JSymmetricMatrix.Identity * (0.1f * _mass);
        }
        _inertiaTensor = new Vector3(inertia.M11, inertia.M22, inertia.M33);
        solid.SetMassInertia(inertia, _mass);
        foreach (var part in parts)
        {
            part.AddTo(solid, _centerOfMass);
        }
        Place();
    }

    /// <summary>Takes over a move of the object by the game; the speed stays.</summary>
    internal void FollowTransform()
    {
        if (_seenVersion == transform.version)
        {
            return;
        }
        if (transform.lossyScale != _scale)
        {
            MarkChanged();
        }
        Place();
    }

    /// <summary>Hands over what has been asked for since the last step.</summary>
    internal void BeginStep(float dt, Vector3 gravity, int substeps)
    {
        if (_isKinematic)
        {
            BeginKinematicStep(dt);
            return;
        }
        var isPushed = _push != Vector3.zero || _spin != Vector3.zero || _kick != Vector3.zero || _spinKick != Vector3.zero;
        if (isPushed)
        {
            solid!.SetActivationState(true);
        }
        ref var data = ref solid!.Data;
        var speed = (data.Velocity.ToEngine() + _kick) * Math.Max(0, 1 - _drag * dt);
        var turning = Vector3.ClampMagnitude((data.AngularVelocity.ToEngine() + _spinKick) * Math.Max(0, 1 - _angularDrag * dt), _maxAngularVelocity);
        velocityBefore = speed = Vector3.Scale(speed, _freeDirections);
        if (_continuousCollision)
        {
            // The setter also widens the space in which collisions are looked for.
            solid.Velocity = speed.ToJitter();
            data = ref solid.Data;
        }
        data.Velocity = speed.ToJitter();
        data.AngularVelocity = Vector3.Scale(turning, _freeTurns).ToJitter();
        var push = useGravity ? _push + gravity * dt : _push;
        // The solver adds these in each of its substeps.
        data.DeltaVelocity = Vector3.Scale(push / substeps, _freeDirections).ToJitter();
        data.DeltaAngularVelocity = Vector3.Scale(_spin / substeps, _freeTurns).ToJitter();
        ForgetForces();
    }

    /// <summary>Moves the object to where the step has brought the body.</summary>
    internal void EndStep()
    {
        ref var data = ref solid!.Data;
        if (_isKinematic)
        {
            Remember(ref data);
            return;
        }
        // An object above may have carried this one along although it sleeps.
        if (!data.IsActive && _seenVersion == transform.version)
        {
            return;
        }
        var turn = data.Orientation.ToEngine();
        var place = data.Position.ToEngine() - turn * _centerOfMass;
        if (!FiniteCheck.IsFinite(place) || !FiniteCheck.IsFinite(turn) || !FiniteCheck.IsFinite((data.Velocity + data.AngularVelocity).ToEngine()))
        {
            if (!_wasTorn)
            {
                _wasTorn = true;
                Debug.LogError("Physics: joints or forces have torn the body out of the world; it is held where it was.", this);
            }
            data.Velocity = data.AngularVelocity = JVector.Zero;
            Place();
            // Joints remember how hard they pulled, and that is lost too.
            ReleaseJoints();
            return;
        }
        if (data.AngularVelocity.LengthSquared() > _maxAngularVelocity * _maxAngularVelocity)
        {
            data.AngularVelocity = Vector3.ClampMagnitude(data.AngularVelocity.ToEngine(), _maxAngularVelocity).ToJitter();
        }
        transform.SetPositionAndRotation(place, turn);
        See();
    }

    /// <summary>
    /// Only what moves in steps may be drawn between them. Whether the game moves a kinematic body in steps or in frames is seen by
    /// looking at the end of each frame.
    /// </summary>
    internal void EndFrame()
    {
        if (_isKinematic && _frameVersion != transform.version)
        {
            _frameVersion = transform.version;
            transform.isSmoothed = false;
        }
    }

    private void BeginKinematicStep(float dt)
    {
        if (_frameVersion != transform.version)
        {
            _frameVersion = transform.version;
            transform.isSmoothed = _interpolate;
        }
        ref var data = ref solid!.Data;
        var (place, turn) = (data.Position.ToEngine(), data.Orientation.ToEngine());
        var way = place - _lastPosition;
        var isMoved = (way != Vector3.zero || turn != _lastRotation) && way.sqrMagnitude < LongestStep * LongestStep;
        if (isMoved)
        {
            // It goes the way from its last place again, now within the step.
            data.Position = _lastPosition.ToJitter();
            data.Orientation = _lastRotation.ToJitter();
            UpdateShapes();
        }
        velocityBefore = isMoved ? way / dt : Vector3.zero;
        solid.Velocity = velocityBefore.ToJitter();
        solid.AngularVelocity = isMoved ? (TurnBetween(_lastRotation, turn) / dt).ToJitter() : JVector.Zero;
        (_lastPosition, _lastRotation) = (place, turn);
    }

    private void Remember(ref RigidBodyData data)
    {
        // The exact place, without the rounding of the way.
        data.Position = _lastPosition.ToJitter();
        data.Orientation = _lastRotation.ToJitter();
    }

    private static Vector3 TurnBetween(Quaternion from, Quaternion to)
    {
        var turn = to * Quaternion.Inverse(from);
        var axis = new Vector3(turn.x, turn.y, turn.z) * (turn.w < 0 ? -1 : 1);
        var sine = axis.magnitude;
        return sine < 1e-6f ? axis * 2 : axis * (2 * MathF.Atan2(sine, Math.Abs(turn.w)) / sine);
    }

    private void Place()
    {
        See();
        var turn = transform.rotation;
        var place = transform.position + turn * _centerOfMass;
        if (!FiniteCheck.Accept(place, "position", this) || !FiniteCheck.IsFinite(turn))
        {
            return;
        }
        ref var data = ref solid!.Data;
        var isSmallMove = (data.Position.ToEngine() - place).sqrMagnitude < 0.0025f && Math.Abs(Quaternion.Dot(data.Orientation.ToEngine(), turn)) > 0.9999f;
        data.Orientation = turn.ToJitter();
        if (_isKinematic || isSmallMove)
        {
            // Contacts live on: a copy that is led along by small corrections keeps its feet on the ground.
            data.Position = place.ToJitter();
            UpdateShapes();
            solid.SetActivationState(true);
        }
        else
        {
            solid.Position = place.ToJitter();
        }
    }

    private void UpdateShapes()
    {
        foreach (var shape in solid!.Shapes)
        {
            module.world.DynamicTree.Update(shape);
        }
    }

    private void See()
    {
        _ = transform.worldMatrix;
        _seenVersion = transform.version;
        foreach (var part in parts)
        {
            part.See();
        }
    }

    private void TakeInColliders()
    {
        var below = ListPool<Component>.Rent();
        gameObject.GetComponentsInChildren(false, below);
        foreach (var component in below)
        {
            if (component is Collider collider)
            {
                collider.MarkChanged();
            }
            else if (component is Rigidbody { solid: not null } body && !ReferenceEquals(body, this))
            {
                module.MoveToEnd(body);
            }
        }
        ListPool<Component>.Return(below);
    }

    private void ReleaseJoints()
    {
        for (var i = joints.Count - 1; i >= 0; i--)
        {
            joints[i].Release();
        }
    }

    private void SyncOwn()
    {
        if (_changed)
        {
            module.Sync();
        }
    }

    private bool CanTakeForce(Vector3 force) => FiniteCheck.Accept(force, "force", this) && solid is not null && !_isKinematic;

    private Vector3 SpinFrom(Vector3 torque)
    {
        SyncOwn();
        return JVector.Transform(torque.ToJitter(), solid!.Data.InverseInertiaWorld).ToEngine();
    }

    private void ForgetForces() => _push = _spin = _kick = _spinKick = Vector3.zero;

    private void ApplyMotionType()
    {
        solid!.MotionType = _isKinematic ? MotionType.Kinematic : MotionType.Dynamic;
        solid.Velocity = solid.AngularVelocity = JVector.Zero;
        _lastPosition = solid.Data.Position.ToEngine();
        _lastRotation = solid.Data.Orientation.ToEngine();
        _frameVersion = transform.version;
        transform.isSmoothed = _interpolate;
    }

    private float IsFree(RigidbodyConstraints axis) => (_constraints & axis) == 0 ? 1 : 0;

    private void ApplyConstraints()
    {
        if (solid is not null)
        {
            // Both lists name the axes in the same order.
            solid.AllowedMotion = MotionAxes.All & ~(MotionAxes)((int)_constraints >> 1);
        }
    }

    private void ApplySleep()
    {
        if (solid is not null)
        {
            solid.DeactivationTime = _canSleep ? TimeSpan.FromSeconds(1) : TimeSpan.MaxValue;
            solid.SetActivationState(true);
        }
    }
}
