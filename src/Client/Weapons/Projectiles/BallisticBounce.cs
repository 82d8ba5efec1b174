using Client.Player;

namespace Client.Weapons;

/// <summary>Lets a projectile bounce off what it hits, until its bounces are used up.</summary>
public sealed class BallisticBounce : ScriptBehaviour
{
    /// <summary>The distance from the surface after a bounce.</summary>
    private const float SurfaceDistance = 0.05f;

    /// <summary>How many bounces a hit on one type of object uses up.</summary>
    [Serializable]
    public sealed class CollisionObjectTypeForBounceData
    {
        public PhysicsCommon.CollisionObjectType mCollisionObjectType;
        public int bounceTimes;
    }

    /// <summary>One entry for each type of object.</summary>
    public CollisionObjectTypeForBounceData[] mCollisionObjectTypeForBounceDatas =
    [
        new() { mCollisionObjectType = PhysicsCommon.CollisionObjectType.Player, bounceTimes = 999 },
        new() { mCollisionObjectType = PhysicsCommon.CollisionObjectType.Wall, bounceTimes = 1 },
        new() { mCollisionObjectType = PhysicsCommon.CollisionObjectType.Explosive, bounceTimes = 999 },
        new() { mCollisionObjectType = PhysicsCommon.CollisionObjectType.DestructiblePiece, bounceTimes = 1 },
    ];

    /// <summary>Hits use up these bounces; the one that takes the last ends the projectile.</summary>
    public int bounceTimes = 7;

    /// <summary>The initial speed, and for how many seconds it lasts.</summary>
    public float startSpeed = 10;
    public float delayRecoverSpeedTime = 0.5f;

    private BallisticCollisionCheckerExtra? _collisionChecker;
    private BallisticSimulaterExtra _projectile = null!;
    private float _fullSpeed;
    private bool _hasFullSpeed;
    private Collider? _lastRaycastCollider;

    /// <summary>Handles a hit: lets the projectile bounce, or ends it.</summary>
    public void SetBounceData(RaycastHit hit, PhysicsCommon.CollisionObjectType kind)
    {
        if (ReferenceEquals(hit.collider, _lastRaycastCollider))
        {
            return;
        }
        _lastRaycastCollider = hit.collider;
        bounceTimes -= Array.Find(mCollisionObjectTypeForBounceDatas, data => data.mCollisionObjectType == kind)?.bounceTimes ?? 0;
        if (bounceTimes < 1)
        {
            _projectile.End();
            return;
        }
        var direction = Vector3.Reflect(transform.forward, hit.normal);
        direction.x = 0;
        // In this step the projectile has already flown into the object.
        transform.position = new Vector3(0, hit.point.y, hit.point.z) + hit.normal * SurfaceDistance;
        transform.rotation = direction == Vector3.zero ? transform.rotation : Quaternion.LookRotation(direction);
    }

    protected override void Awake()
    {
        _collisionChecker = GetComponent<BallisticCollisionCheckerExtra>();
        _projectile = GetComponent<BallisticSimulaterExtra>()!;
        _collisionChecker.Alive()?.AddHitEvent(SetBounceData);
        _fullSpeed = _projectile._params.speed;
        _projectile._params.speed = startSpeed;
    }

    protected override void FixedUpdate()
    {
        if (!_hasFullSpeed && _projectile.sinceLaunch > delayRecoverSpeedTime)
        {
            _hasFullSpeed = true;
            _projectile._params.speed = _fullSpeed;
        }
    }

    protected override void OnDestroy() => _collisionChecker.Alive()?.RemoveHitEvent(SetBounceData);
}
