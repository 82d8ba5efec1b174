using Jitter2.Dynamics;
using Jitter2.LinearMath;
using JBody = Jitter2.Dynamics.RigidBody;

namespace EngineApi;

/// <content>The body's counterpart in the physics library: its creation, its steps, and its synchronization with the scene object.</content>
public sealed partial class Rigidbody
{
    /// <summary>Keeps the numbers finite. No body stays this fast: see <see cref="SolverErrorSpeed"/>.</summary>
    private const float MaxSpeed = 10_000;

    /// <summary>A body this fast was accelerated by an error of the solver, not by the game. It is put back and stopped.</summary>
    private const float SolverErrorSpeed = 400;

    /// <summary>A direction counts as immovable if less than this part of it is along axes on which the body can move.</summary>
    private const float MinFreeShare = 0.05f;

    private bool _isChangePending;
    private bool _restoresFrozenPosition;

    /// <summary>Whether there is a direction in which a push can neither move nor turn the body.</summary>
    private bool _hasImmovableDirection;

    private bool _isUnstable;
    private bool _hasReportedInstability;
    private int _syncedVersion;
    private Vector3 _scale;

    /// <summary>Its counterpart in the physics library, while it is active.</summary>
    internal JBody? libraryBody { get; private set; }

    /// <summary>The colliders that form its shape.</summary>
    internal List<Collider> parts { get; } = [];

    internal List<Joint> joints { get; } = [];

    /// <summary>Its velocity at the start of the current step, before any collision.</summary>
    internal Vector3 velocityBeforeCollisions { get; private set; }

    private static PhysicsModule Module => Physics.module;

    /// <summary>The body on the object, or else on its nearest parent that has one.</summary>
    internal static Rigidbody? Find(Transform start)
    {
        for (var at = start; at is not null; at = at.parent)
        {
            foreach (var component in at.gameObject.components)
            {
                if (component is Rigidbody { libraryBody: not null } found)
                {
                    return found;
                }
            }
        }
        return null;
    }

    internal bool HasJointDisablingCollisionWith(Rigidbody other)
    {
        foreach (var joint in joints)
        {
            if (joint.DisablesCollisionWith(other))
            {
                return true;
            }
        }
        return false;
    }

    private protected override void OnActivated()
    {
        libraryBody = Module.world.CreateRigidBody();
        libraryBody.Damping = (0, 0);
        // Gravity is applied with the other forces, so that changes take effect at once.
        libraryBody.AffectedByGravity = false;
        libraryBody.EnableCcd = _continuousCollision;
        transform.isWatched = true;
        transform.isSmoothed = _interpolate;
        Module.Add(this);
        _isNew = true;
        ApplyTransform();
        ApplyMotionType();
        ApplyConstraints();
        ApplyCanSleep();
        if (!_isKinematic)
        {
            libraryBody.Velocity = _velocity.ToJitter();
            libraryBody.AngularVelocity = _angularVelocity.ToJitter();
        }
        RefreshDescendants();
        MarkChanged();
    }

    private protected override void OnDeactivated()
    {
        _velocity = _angularVelocity = Vector3.zero;
        ClearForces();
        ReleaseJoints();
        Module.Remove(this);
        var removedBody = libraryBody!;
        libraryBody = null;
        foreach (var part in parts)
        {
            part.OnBodyRemoved();
        }
        parts.Clear();
        Module.world.Remove(removedBody);
        transform.isSmoothed = false;
    }

    internal override void OnTreeChanged()
    {
        if (libraryBody is not null)
        {
            // Objects are moved in the order in which the module lists their bodies, and parents must come before their children.
            Module.MoveToEnd(this);
        }
    }

    internal void MarkChanged()
    {
        if (libraryBody is not null && !_isChangePending)
        {
            _isChangePending = true;
            Module.changedBodies.Add(this);
        }
    }

    /// <summary>Updates the shapes from the colliders, and the mass, its center and the inertia.</summary>
    internal void ApplyChange()
    {
        _isChangePending = false;
        if (libraryBody is null)
        {
            return;
        }
        _scale = transform.lossyScale;
        foreach (var part in parts)
        {
            part.CreatePartShapes(transform.position, transform.rotation);
        }
        var massProperties = MassProperties.Of(parts, _mass);
        if (_automaticCenterOfMass)
        {
            _lastPosition += _lastRotation * (massProperties.Center - _centerOfMass);
            _centerOfMass = massProperties.Center;
        }
        var inertia = _automaticInertiaTensor ? massProperties.Inertia : JSymmetricMatrix.CreateScale(_inertiaTensor.ToJitter());
        _inertiaTensor = new Vector3(inertia.M11, inertia.M22, inertia.M33);
        libraryBody.SetMassInertia(inertia, _mass);
        foreach (var part in parts)
        {
            part.AddTo(libraryBody, _centerOfMass);
        }
        ApplyTransform();
    }

    /// <summary>Moves the body to where the game has moved its object; the velocity doesn't change.</summary>
    internal void FollowTransform()
    {
        if (_syncedVersion == transform.version)
        {
            return;
        }
        if (transform.lossyScale != _scale)
        {
            MarkChanged();
        }
        ApplyTransform();
    }

    /// <summary>Applies the forces since the last step.</summary>
    internal void BeginStep(float dt, Vector3 gravity, int substeps)
    {
        if (_isKinematic)
        {
            BeginKinematicStep(dt);
            return;
        }
        if (_restoresFrozenPosition != (RestoredPositionAxes != RigidbodyConstraints.None))
        {
            ApplyConstraints();
        }
        var isPushed = _forceVelocity != Vector3.zero || _torqueVelocity != Vector3.zero || _impulseVelocity != Vector3.zero
            || _angularImpulseVelocity != Vector3.zero;
        if (isPushed)
        {
            libraryBody!.SetActivationState(true);
        }
        ref var data = ref libraryBody!.Data;
        var newVelocity = Vector3.ClampMagnitude((data.Velocity.ToEngine() + _impulseVelocity) * Math.Max(0, 1 - _drag * dt), MaxSpeed);
        var newAngularVelocity =
            Vector3.ClampMagnitude((data.AngularVelocity.ToEngine() + _angularImpulseVelocity) * Math.Max(0, 1 - _angularDrag * dt), _maxAngularVelocity);
        velocityBeforeCollisions = newVelocity = Vector3.Scale(newVelocity, _freePositionAxes);
        if (_continuousCollision && newVelocity.sqrMagnitude > data.Velocity.LengthSquared())
        {
            // The setter also enlarges the area that is searched for collisions. That is expensive, and was done only for the old speed so far.
            libraryBody.Velocity = newVelocity.ToJitter();
            data = ref libraryBody.Data;
        }
        data.Velocity = newVelocity.ToJitter();
        data.AngularVelocity = Vector3.Scale(newAngularVelocity, _freeRotationAxes).ToJitter();
        var push = useGravity ? _forceVelocity + gravity * dt : _forceVelocity;
        // The solver adds these in each of its substeps.
        data.DeltaVelocity = Vector3.Scale(push / substeps, _freePositionAxes).ToJitter();
        data.DeltaAngularVelocity = Vector3.Scale(_torqueVelocity / substeps, _freeRotationAxes).ToJitter();
        ClearForces();
    }

    /// <summary>Moves the object to the body's position after the step.</summary>
    internal void EndStep()
    {
        _isNew = false;
        ref var data = ref libraryBody!.Data;
        if (_isKinematic)
        {
            EndKinematicStep(ref data);
            return;
        }
        // A parent object may have moved this one along although it is asleep.
        if (!data.IsActive && _syncedVersion == transform.version)
        {
            return;
        }
        if (_isUnstable)
        {
            _isUnstable = false;
            // The joints are built again before the next step, without the forces that they have stored.
            ReleaseJoints();
        }
        if (data.AngularVelocity.LengthSquared() > _maxAngularVelocity * _maxAngularVelocity)
        {
            data.AngularVelocity = Vector3.ClampMagnitude(data.AngularVelocity.ToEngine(), _maxAngularVelocity).ToJitter();
        }
        var orientation = data.Orientation.ToEngine();
        transform.SetPositionAndRotation(data.Position.ToEngine() - orientation * _centerOfMass, orientation);
        MarkSynced();
    }

    /// <summary>
    /// Undoes movements in frozen directions, and the whole step of an unstable body. Contradicting joints can give a body infinite or undefined values, with
    /// which the library would fail for all bodies. A body that is squeezed between others can be thrown away at high speed.
    /// </summary>
    internal void UndoInvalidMovement()
    {
        ref var data = ref libraryBody!.Data;
        if (_restoresFrozenPosition)
        {
            RestoreFrozenPosition(ref data);
        }
        var isFinite = FiniteCheck.IsFinite(data.Position.ToEngine()) && FiniteCheck.IsFinite(data.Orientation.ToEngine())
            && FiniteCheck.IsFinite(data.Velocity.ToEngine()) && FiniteCheck.IsFinite(data.AngularVelocity.ToEngine());
        if (isFinite && (isKinematic || data.Velocity.LengthSquared() < SolverErrorSpeed * SolverErrorSpeed))
        {
            return;
        }
        _isUnstable = true;
        var orientation = transform.rotation;
        data.Orientation = orientation.ToJitter();
        data.Position = (transform.position + orientation * _centerOfMass).ToJitter();
        data.Velocity = data.AngularVelocity = JVector.Zero;
        libraryBody.ClearContactCache();
        if (!isFinite && !_hasReportedInstability)
        {
            _hasReportedInstability = true;
            Debug.LogError("Physics: body became unstable and was reset to its last position. Its joints or forces contradict each other.", this);
        }
    }

    /// <summary>Whether the library can move the body in a direction, even if the body is put back afterwards.</summary>
    internal bool CanMoveAlong(Vector3 direction) =>
        !_isKinematic && (
            _restoresFrozenPosition || !_hasImmovableDirection || Vector3.Scale(direction, _freePositionAxes).sqrMagnitude > MinFreeShare * MinFreeShare);

    private void ApplyTransform()
    {
        MarkSynced();
        var orientation = transform.rotation;
        var centerOfMassPosition = transform.position + orientation * _centerOfMass;
        ref var data = ref libraryBody!.Data;
        if (!FiniteCheck.IsFinite(orientation) || !FiniteCheck.Validate(centerOfMassPosition, "position", this))
        {
            orientation = data.Orientation.ToEngine();
            transform.SetPositionAndRotation(data.Position.ToEngine() - orientation * _centerOfMass, orientation);
            MarkSynced();
            return;
        }
        var isSmallMove = (data.Position.ToEngine() - centerOfMassPosition).sqrMagnitude < 0.0025f
            && Math.Abs(Quaternion.Dot(data.Orientation.ToEngine(), orientation)) > 0.9999f;
        data.Orientation = orientation.ToJitter();
        if (_isKinematic || isSmallMove)
        {
            // Keeps the contacts: a remote player's fighter, which is moved by small corrections, stays on the ground.
            data.Position = centerOfMassPosition.ToJitter();
            UpdateShapes();
            libraryBody.SetActivationState(true);
        }
        else
        {
            libraryBody.Position = centerOfMassPosition.ToJitter();
        }
    }

    private void UpdateShapes()
    {
        foreach (var shape in libraryBody!.Shapes)
        {
            Module.world.DynamicTree.Update(shape);
        }
    }

    /// <summary>The library keeps no track of nearby pairs within a group, so the shapes have to be added again.</summary>
    private void ChangeGroup(int group)
    {
        if (libraryBody is null)
        {
            _collisionGroup = group;
            return;
        }
        foreach (var shape in libraryBody.Shapes)
        {
            Module.world.DynamicTree.RemoveProxy(shape);
        }
        _collisionGroup = group;
        foreach (var shape in libraryBody.Shapes)
        {
            Module.world.DynamicTree.AddProxy(shape, libraryBody.Data.IsActive);
        }
    }

    private void MarkSynced()
    {
        // Reads the matrix, since otherwise further moves of a parent might not change the version.
        _ = transform.worldMatrix;
        _syncedVersion = transform.version;
        foreach (var part in parts)
        {
            part.MarkSynced();
        }
    }

    /// <summary>Makes the colliders of the whole tree find their body again, and keeps the bodies of children behind this one in the order of steps.</summary>
    private void RefreshDescendants()
    {
        var below = ListPool<Component>.Rent();
        gameObject.GetComponentsInChildren(false, below);
        foreach (var component in below)
        {
            if (component is Collider collider)
            {
                collider.MarkChanged();
            }
            else if (component is Rigidbody { libraryBody: not null } body && !ReferenceEquals(body, this))
            {
                Module.MoveToEnd(body);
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

    private void SyncIfChanged()
    {
        if (_isChangePending)
        {
            Module.Sync();
        }
    }

    private void ApplyMotionType()
    {
        libraryBody!.MotionType = _isKinematic ? MotionType.Kinematic : MotionType.Dynamic;
        libraryBody.Velocity = libraryBody.AngularVelocity = JVector.Zero;
        // Old contacts with bodies that it has squeezed must not push it away.
        libraryBody.ClearContactCache();
        _lastPosition = libraryBody.Data.Position.ToEngine();
        _lastRotation = libraryBody.Data.Orientation.ToEngine();
        _versionAtSmoothingCheck = transform.version;
        transform.isSmoothed = _interpolate;
    }

    private float GetAxisFactor(RigidbodyConstraints axis) => (_constraints & axis) == 0 ? 1 : 0;

    private void ApplyConstraints()
    {
        if (libraryBody is not null)
        {
            _restoresFrozenPosition = RestoredPositionAxes != RigidbodyConstraints.None;
            _hasImmovableDirection = ImmovableDirections != RigidbodyConstraints.None;
            // Both enumerations have the axes in the same order.
            libraryBody.AllowedMotion = MotionAxes.All & ~(MotionAxes)((int)(_constraints & ~RestoredPositionAxes) >> 1);
        }
    }

    /// <summary>Puts it back to its old position in the frozen directions.</summary>
    private void RestoreFrozenPosition(ref RigidBodyData data)
    {
        var (frozen, before) = (Vector3.one - _freePositionAxes, transform.position + transform.rotation * _centerOfMass);
        data.Velocity = Vector3.Scale(data.Velocity.ToEngine(), _freePositionAxes).ToJitter();
        data.Position = (Vector3.Scale(data.Position.ToEngine(), _freePositionAxes) + Vector3.Scale(before, frozen)).ToJitter();
    }

    /// <summary>
    /// The frozen directions that the library doesn't know of: it may move the body along them, and the body is put back afterwards. These are the ones in
    /// which the body can't yield by rotating either, since friction along them would have no solution. There are none while a joint connects the body to
    /// one that can move more freely: the joint would rely on movements that are undone.
    /// </summary>
    private RigidbodyConstraints RestoredPositionAxes => IsJoinedToFreerBody ? RigidbodyConstraints.None : ImmovableDirections;

    private RigidbodyConstraints ImmovableDirections =>
        GetIfImmovable(RigidbodyConstraints.FreezePositionX, RigidbodyConstraints.FreezeRotationY | RigidbodyConstraints.FreezeRotationZ)
        | GetIfImmovable(RigidbodyConstraints.FreezePositionY, RigidbodyConstraints.FreezeRotationX | RigidbodyConstraints.FreezeRotationZ)
        | GetIfImmovable(RigidbodyConstraints.FreezePositionZ, RigidbodyConstraints.FreezeRotationX | RigidbodyConstraints.FreezeRotationY);

    private bool IsJoinedToFreerBody
    {
        get
        {
            foreach (var joint in joints)
            {
                if (joint.GetOtherBody(this) is { isKinematic: false } other && (_constraints & ~other._constraints) != 0)
                {
                    return true;
                }
            }
            return false;
        }
    }

    private RigidbodyConstraints GetIfImmovable(RigidbodyConstraints direction, RigidbodyConstraints rotations) =>
        (_constraints & (direction | rotations)) == (direction | rotations) ? direction : RigidbodyConstraints.None;

    private void ApplyCanSleep()
    {
        if (libraryBody is not null)
        {
            libraryBody.DeactivationTime = _canSleep ? TimeSpan.FromSeconds(1) : TimeSpan.MaxValue;
            libraryBody.SetActivationState(true);
        }
    }
}
