namespace EngineApi;

/// <summary>The sides on which a character touched something during its last movement.</summary>
[Flags]
public enum CollisionFlags
{
    None = 0,
    Sides = 1,
    Above = 2,
    Below = 4,
}

/// <summary>Moves a character as requested, and slides along obstacles. Forces don't affect it.</summary>
[RequireComponent(typeof(CapsuleCollider))]
public sealed class CharacterController : Behaviour
{
    /// <summary>The minimum upward component of a surface's normal for the character to stand on it.</summary>
    private const float MinGroundNormalY = 0.7f;
    private const int MaxSlides = 4;

    private readonly RaycastHit[] _hits = new RaycastHit[16];
    private float _verticalSpeed;

    public Vector3 center
    {
        get => Capsule.center;
        set => Capsule.center = value;
    }

    public float radius
    {
        get => Capsule.radius;
        set => Capsule.radius = value;
    }

    public float height
    {
        get => Capsule.height;
        set => Capsule.height = value;
    }

    /// <summary>The distance that it keeps from other colliders.</summary>
    public float skinWidth { get; set; } = 0.02f;

    public CollisionFlags collisionFlags { get; private set; }

    public bool isGrounded => (collisionFlags & CollisionFlags.Below) != 0;

    /// <summary>The average velocity of its last movement.</summary>
    public Vector3 velocity { get; private set; }

    private CapsuleCollider Capsule => GetComponent<CapsuleCollider>()!;

    public CollisionFlags Move(Vector3 motion)
    {
        var start = transform.position;
        collisionFlags = CollisionFlags.None;
        for (var i = 0; i < MaxSlides && motion.magnitude is > 0.0001f and var length; i++)
        {
            var direction = motion / length;
            if (!IsBlocked(direction, length + skinWidth, out var hit))
            {
                transform.position += motion;
                break;
            }
            var free = Math.Max(0, hit.distance - skinWidth);
            transform.position += direction * free;
            collisionFlags |= hit.normal.y > MinGroundNormalY ? CollisionFlags.Below
                : hit.normal.y < -MinGroundNormalY ? CollisionFlags.Above
                : CollisionFlags.Sides;
            motion = Vector3.ProjectOnPlane(direction * (length - free), hit.normal);
        }
        velocity = Time.deltaTime > 0 ? (transform.position - start) / Time.deltaTime : Vector3.zero;
        return collisionFlags;
    }

    /// <summary>Moves at a speed, and falls if there is no ground. True if it stands on the ground.</summary>
    public bool SimpleMove(Vector3 speed)
    {
        _verticalSpeed = isGrounded ? 0 : _verticalSpeed;
        _verticalSpeed += Physics.gravity.y * Time.deltaTime;
        Move(new Vector3(speed.x, _verticalSpeed, speed.z) * Time.deltaTime);
        return isGrounded;
    }

    /// <summary>Casts several spheres, one above the other, close enough for nothing to pass between them.</summary>
    private bool IsBlocked(Vector3 direction, float length, out RaycastHit nearest)
    {
        var capsule = Capsule;
        var scale = transform.lossyScale;
        var (worldRadius, middle) = (capsule.radius * Math.Max(Math.Abs(scale.x), Math.Abs(scale.z)), transform.TransformPoint(capsule.center));
        var cylinderHeight = Math.Max(0, capsule.height * Math.Abs(scale.y) - 2 * worldRadius);
        var intervals = cylinderHeight > 0 ? (int)Math.Ceiling(cylinderHeight / worldRadius) : 0;
        nearest = new RaycastHit { distance = float.PositiveInfinity };
        for (var index = 0; index <= intervals; index++)
        {
            var origin = middle + transform.up * (intervals == 0 ? 0 : cylinderHeight * ((float)index / intervals - 0.5f));
            var count = Physics.SphereCastNonAlloc(origin, worldRadius, direction, _hits, length, triggers: QueryTriggerInteraction.Ignore);
            for (var i = 0; i < count; i++)
            {
                // Colliders that it already overlaps don't block it, so that it can get out.
                if (!ReferenceEquals(_hits[i].collider, capsule) && _hits[i].distance > 0 && _hits[i].distance < nearest.distance)
                {
                    nearest = _hits[i];
                }
            }
        }
        return nearest.distance <= length;
    }
}
