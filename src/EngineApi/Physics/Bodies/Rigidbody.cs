namespace EngineApi;

/// <summary>
/// Makes an object and the colliders below it one body that the physics moves. A kinematic body is moved by the game
/// instead, and pushes and carries others on its way.
/// </summary>
public sealed partial class Rigidbody : Component
{
    private float _mass = 1;
    private float _drag;
    private float _angularDrag = 0.05f;
    private float _maxAngularVelocity = 100;
    private bool _isKinematic;
    private bool _continuousCollision;
    private int _collisionGroup;
    private bool _canSleep = true;
    private bool _interpolate = true;
    private RigidbodyConstraints _constraints;
    private Vector3 _centerOfMass;
    private Vector3 _inertiaTensor = Vector3.one;
    private bool _automaticCenterOfMass = true;
    private bool _automaticInertiaTensor = true;

    // 1 for each axis that isn't frozen, else 0.
    private Vector3 _freePositionAxes = Vector3.one;
    private Vector3 _freeRotationAxes = Vector3.one;

    private Vector3 _velocity;
    private Vector3 _angularVelocity;

    public float mass
    {
        get => _mass;
        set
        {
            if (FiniteCheck.Validate(value, "mass", this))
            {
                _mass = Math.Clamp(value, 1e-4f, 1e7f);
                MarkChanged();
            }
        }
    }

    /// <summary>The fraction of the speed that is lost per second, for small values.</summary>
    public float drag
    {
        get => _drag;
        set => _drag = FiniteCheck.Validate(value, "drag", this) ? Math.Max(0, value) : _drag;
    }

    public float angularDrag
    {
        get => _angularDrag;
        set => _angularDrag = FiniteCheck.Validate(value, "angular drag", this) ? Math.Max(0, value) : _angularDrag;
    }

    public bool useGravity { get; set; } = true;

    /// <summary>Changing it stops the body.</summary>
    public bool isKinematic
    {
        get => _isKinematic;
        set
        {
            if (_isKinematic == value)
            {
                return;
            }
            if (libraryBody is not null)
            {
                Module.Sync();
            }
            _isKinematic = value;
            _velocity = _angularVelocity = Vector3.zero;
            ClearForces();
            if (libraryBody is not null)
            {
                ApplyMotionType();
            }
        }
    }

    /// <summary>In units per second, at the center of mass. Takes effect once the object is active; for a kinematic body it can only be read.</summary>
    public Vector3 velocity
    {
        get => libraryBody is null ? _velocity : libraryBody.Data.Velocity.ToEngine();
        set
        {
            if (_isKinematic || !FiniteCheck.Validate(value, "velocity", this))
            {
                return;
            }
            _velocity = value;
            if (libraryBody is not null)
            {
                libraryBody.Velocity = value.ToJitter();
            }
        }
    }

    /// <summary>In radians per second about each world axis.</summary>
    public Vector3 angularVelocity
    {
        get => libraryBody is null ? _angularVelocity : libraryBody.Data.AngularVelocity.ToEngine();
        set
        {
            if (_isKinematic || !FiniteCheck.Validate(value, "angular velocity", this))
            {
                return;
            }
            _angularVelocity = Vector3.ClampMagnitude(value, _maxAngularVelocity);
            if (libraryBody is not null)
            {
                libraryBody.AngularVelocity = _angularVelocity.ToJitter();
            }
        }
    }

    /// <summary>In radians per second.</summary>
    public float maxAngularVelocity
    {
        get => _maxAngularVelocity;
        set => _maxAngularVelocity = FiniteCheck.Validate(value, "maximum angular velocity", this) ? Math.Max(0, value) : _maxAngularVelocity;
    }

    public RigidbodyConstraints constraints
    {
        get => _constraints;
        set
        {
            _constraints = value;
            _freePositionAxes = new Vector3(
                GetAxisFactor(RigidbodyConstraints.FreezePositionX), GetAxisFactor(RigidbodyConstraints.FreezePositionY),
                GetAxisFactor(RigidbodyConstraints.FreezePositionZ));
            _freeRotationAxes = new Vector3(
                GetAxisFactor(RigidbodyConstraints.FreezeRotationX), GetAxisFactor(RigidbodyConstraints.FreezeRotationY),
                GetAxisFactor(RigidbodyConstraints.FreezeRotationZ));
            ApplyConstraints();
        }
    }

    [NotCloned]
    public bool freezeRotation
    {
        get => (_constraints & RigidbodyConstraints.FreezeRotation) == RigidbodyConstraints.FreezeRotation;
        set => constraints = value ? _constraints | RigidbodyConstraints.FreezeRotation : _constraints & ~RigidbodyConstraints.FreezeRotation;
    }

    /// <summary>Along the body's own axes, but in world units. Set it to override the calculated point.</summary>
    public Vector3 centerOfMass
    {
        get
        {
            SyncIfChanged();
            return _centerOfMass;
        }
        set
        {
            if (FiniteCheck.Validate(value, "center of mass", this))
            {
                _centerOfMass = value;
                _automaticCenterOfMass = false;
                MarkChanged();
            }
        }
    }

    /// <summary>Whether the center of mass is calculated from the colliders.</summary>
    public bool automaticCenterOfMass
    {
        get => _automaticCenterOfMass;
        set
        {
            _automaticCenterOfMass = value;
            MarkChanged();
        }
    }

    /// <summary>The moment of inertia about each of the body's own axes. Set it to override the calculated values.</summary>
    public Vector3 inertiaTensor
    {
        get
        {
            SyncIfChanged();
            return _inertiaTensor;
        }
        set
        {
            if (FiniteCheck.Validate(value, "inertia", this))
            {
                _inertiaTensor = Vector3.Max(value, Vector3.one * 1e-6f);
                _automaticInertiaTensor = false;
                MarkChanged();
            }
        }
    }

    /// <summary>Whether the inertia is calculated from the colliders and the mass.</summary>
    public bool automaticInertiaTensor
    {
        get => _automaticInertiaTensor;
        set
        {
            _automaticInertiaTensor = value;
            MarkChanged();
        }
    }

    /// <summary>Keeps small fast bodies from passing through thin walls. It is expensive: enable it only while it is needed.</summary>
    public bool continuousCollision
    {
        get => _continuousCollision;
        set
        {
            _continuousCollision = value;
            if (libraryBody is not null)
            {
                libraryBody.EnableCcd = value;
            }
        }
    }

    /// <summary>Whether a body at rest falls asleep, and so costs little, until something touches or pushes it.</summary>
    public bool canSleep
    {
        get => _canSleep;
        set
        {
            _canSleep = value;
            ApplyCanSleep();
        }
    }

    /// <summary>Whether it is drawn between its last two steps, so that it moves smoothly.</summary>
    public bool interpolate
    {
        get => _interpolate;
        set
        {
            _interpolate = value;
            if (libraryBody is not null)
            {
                transform.isSmoothed = value;
            }
        }
    }

    /// <summary>Bodies of the same group pass through each other; 0 is no group. For the parts of one character.</summary>
    public int collisionGroup
    {
        get => _collisionGroup;
        set
        {
            if (_collisionGroup != value)
            {
                ChangeGroup(value);
            }
        }
    }

    /// <summary>If false, the body passes through everything, but ray casts and other queries still find it.</summary>
    public bool detectCollisions { get; set; } = true;

    [NotCloned]
    public Vector3 position
    {
        get => transform.position;
        set => transform.position = value;
    }

    [NotCloned]
    public Quaternion rotation
    {
        get => transform.rotation;
        set => transform.rotation = value;
    }

    public Vector3 worldCenterOfMass => transform.position + transform.rotation * centerOfMass;

    public bool IsSleeping() => libraryBody is not null && !libraryBody.IsActive;

    public void Sleep()
    {
        if (libraryBody is not null)
        {
            velocity = angularVelocity = Vector3.zero;
            libraryBody.SetActivationState(false);
        }
    }

    public void WakeUp() => libraryBody?.SetActivationState(true);

    /// <summary>The same as setting the position: a kinematic body pushes what is in its path, any other is teleported.</summary>
    public void MovePosition(Vector3 position) => transform.position = position;

    public void MoveRotation(Quaternion rotation) => transform.rotation = rotation;

    /// <summary>The velocity of the body at a point in the world.</summary>
    public Vector3 GetPointVelocity(Vector3 worldPoint) => velocity + Vector3.Cross(angularVelocity, worldPoint - worldCenterOfMass);
}
