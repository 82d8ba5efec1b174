using Client.Core;
using Client.MapObjects;
using Client.Multiplayer;
using Client.Player;
using Client.Presentation;

namespace Client.Weapons;

/// <summary>
/// A projectile. Each client lets it fly in the plane of the level, and the <see cref="BallisticCollisionChecker"/> beside it decides about everything in its
/// way. The first hit that counts ends it.
/// </summary>
public class BallisticSimulater : Shot
{
    public const float MAX_DISTANCE = 52.5f;
    protected const float MaxLifetime = 180;

    /// <summary>Physics steps in which the search for hits also covers the space between the hand and the muzzle.</summary>
    private const int StepsNearShooter = 4;
    private const float LookAheadFactor = 1.02f;

    /// <summary>Units per second. Lag isn't compensated for slower projectiles: players see them coming, and get out of their way.</summary>
    private const float MinCompensatedSpeed = 50;

    /// <summary>The parameters of the flight.</summary>
    [Serializable]
    public sealed class Param
    {
        /// <summary>Units per second.</summary>
        public float speed = 90;

        /// <summary>Units per second squared.</summary>
        public float gravity;
    }

    public Param _params = new();

    /// <summary>True if it passes through characters.</summary>
    public bool donotSimulateWithChatacter;

    /// <summary>The longest flight in seconds; 0 if only the range limits it.</summary>
    public float secondToDestroyAfter = 3;

    /// <summary>The object that the projectile leaves where it ends.</summary>
    public GameObject? extEffectWhenSecondDestroy;

    /// <summary>How long that object stays.</summary>
    public BulletType type;

    /// <summary>One of them is played when that object appears.</summary>
    public AudioClip[] AudioClipList = [];

    private int _stepCount;
    private Vector3 _velocity;
    private bool _hasVelocity;
    private bool _hasEnded;
    private Vector3 _raycastStart;
    private float _distance;
    private LagCompensation? _lagCompensation;

    protected virtual float Range => MAX_DISTANCE;

    protected virtual float Lifetime => secondToDestroyAfter > 0.1f ? secondToDestroyAfter : MaxLifetime;

    protected override void Start()
    {
        transform.isSmoothed = true;
        transform.SetParent(null, true);
        this.FetchComponent<DestroyWhenSceneChanged>();
        Launch();
    }

    /// <summary>Begins the flight at the current position.</summary>
    protected void Launch()
    {
        sinceLaunch = _distance = 0;
        _stepCount = 0;
        _hasVelocity = _hasEnded = false;
        _raycastStart = RaycastStart;
        _lagCompensation = _params is { speed: > MinCompensatedSpeed, gravity: 0 } ? LagCompensation.Create(damager, transform.position, transform.forward)
            : null;
        // This component moves the projectile, not physics.
        if (GetComponent<Rigidbody>() is { } body)
        {
            body.isKinematic = true;
        }
    }

    protected override void FixedUpdate()
    {
        if (_hasEnded)
        {
            return;
        }
        var dt = Time.fixedDeltaTime;
        sinceLaunch += dt;
        var from = transform.position;
        from.x = 0;
        var movement = UpdateVelocity(dt) * dt;
        movement = _lagCompensation?.Adjust(movement) ?? movement;
        transform.position = from + movement;
        _distance += movement.magnitude;
        if (_distance > Range || sinceLaunch > Lifetime)
        {
            End();
        }
        else if (movement != Vector3.zero)
        {
            _stepCount++;
            FindHits(from, movement);
        }
    }

    /// <summary>The velocity of the next step.</summary>
    protected virtual Vector3 UpdateVelocity(float dt)
    {
        if (!_hasVelocity)
        {
            _hasVelocity = true;
            _velocity = transform.forward * _params.speed;
        }
        _velocity.x = 0;
        _velocity.y -= MathF.Max(0, _params.gravity) * dt;
        // The direction of flight, not a surface normal.
        normal = _velocity.normalized;
        return _velocity;
    }

    /// <summary>Called after a hit that counts.</summary>
    protected virtual void OnHit(in RaycastHit hit) => End();

    /// <summary>Ends the flight, with or without a hit.</summary>
    protected internal virtual void End()
    {
        _hasEnded = true;
        // Nothing new begins once the round is over, and projectiles that shrink away with their level leave nothing in the next one.
        if (!IMatch.IsOver && GetComponent<ShrinkWithTime>() is null)
        {
            SpawnImpact();
        }
        Destroy(gameObject);
    }

    protected virtual void SpawnImpact() => ImpactSpawner.Spawn(this);

    protected virtual bool PassesThrough(in RaycastHit hit) =>
        ignoreSelf && IsShooter(hit) || donotSimulateWithChatacter && hit.collider.transform.root.GetComponent<PlayerRootScript>() is not null;

    private void FindHits(Vector3 from, Vector3 movement)
    {
        var length = movement.magnitude;
        if (_stepCount <= StepsNearShooter)
        {
            var otherLayers = damager != null && _RaycastStartType == RaycastStartType.RightHand ? ~(1 << damager.gameObject.layer) : Physics.AllLayers;
            if (ProcessHits(ProjectileCast.CastRay(_raycastStart, movement, Vector3.Distance(transform.position, _raycastStart), otherLayers))
                || ProcessHits(ProjectileCast.CastRay(from + movement, -movement, length, otherLayers)))
            {
                return;
            }
        }
        length *= LookAheadFactor;
        _ = ProcessHits(ProjectileCast.CastRay(from, movement, length, Physics.AllLayers))
            || _stepCount > 1 && ProcessHits(ProjectileCast.CastRay(from, -movement, length, Physics.AllLayers))
            || ProcessHits(ProjectileCast.CastSphere(from, movement, length, Physics.AllLayers));
    }

    /// <summary>True if one of the hits counts. The projectile passes through objects that don't count.</summary>
    private bool ProcessHits(ReadOnlySpan<RaycastHit> hits)
    {
        foreach (var hit in hits)
        {
            if (!PassesThrough(hit) && collisionChecker.HitObject(hit))
            {
                hit.collider.transform.root.GetComponent<BirdFoolish>()?.PlayDie();
                OnHit(hit);
                return true;
            }
        }
        return false;
    }
}
