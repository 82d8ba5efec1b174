using Client.Core;
using Client.Data;
using Client.Player;

namespace Client.Weapons;

/// <summary>A weapon that lies or flies in the level. After a throw it is dangerous until it hits a rigid body or becomes slow.</summary>
public sealed partial class WeaponArmer : ScriptBehaviour
{
    public const float DEFAULT_CANBEPICKUP_TIME = 0.8f;
    private const float FreshDropSeconds = 0.5f;

    /// <summary>A throw ends below this speed. Hits hurt only above a higher one: <see cref="ConfigGeneral.WeaponThrowHitVelocity"/>.</summary>
    private const float MinFlightSpeed = 10;

    /// <summary>Seconds after which a new weapon has all its colliders, even those that its template disables.</summary>
    private const float CollisionDelay = 0.316f;

    /// <summary>The greatest spin of loose weapons, in radians per second. Faster ones would tremble, or dance about until they fall off the level.</summary>
    internal const float MaxLooseSpin = 3;

    /// <summary>The part of its spin that a weapon keeps from one step to the next, after it was thrown or dropped.</summary>
    private const float SpinRetention = 0.95f;

    /// <summary>Played when it hits a character.</summary>
    public AudioClip[] touchSounds = [];

    /// <summary>Seconds until a thrown or dropped weapon can be picked up.</summary>
    [NotCloned] public float canbeArmer = 1;

    /// <summary>Set by <see cref="Start"/>, or earlier when the weapon leaves a hand. Before that, nobody can pick it up.</summary>
    [NotCloned] public bool hasBeenDiscard;

    /// <summary>A character threw or dropped it.</summary>
    [NotCloned] public bool hasBeenDependedcs;

    /// <summary>Seconds until it stops passing through the fighter who let it go, at the latest.</summary>
    [NotCloned] public float dropTime;

    /// <summary>Thrown, and still dangerous.</summary>
    [NotCloned] public bool canTakeDamage;

    /// <summary>The fighter who threw it.</summary>
    [NotCloned] public PlayerRootScript? who;

    /// <summary>The fighter who dropped it.</summary>
    [NotCloned] public PlayerRootScript? droper;

    /// <summary>The weapon's id, which is the same on all clients.</summary>
    [NotCloned] public int SpawnId = -1;

    /// <summary>The kind of weapon, counted from 1.</summary>
    [NotCloned] public int WeaponIndex;

    private Rigidbody? _body;
    private Collider[] _colliders = [];
    private float _time;

    /// <summary>The speed before the current physics step, since a hit has already slowed the weapon down.</summary>
    private float _speed;

    /// <summary>The weapon has flown fast. If a thrown one never does, it stays dangerous until <see cref="dropTime"/> is over.</summary>
    private bool _hasFlown;
    private bool _hasEnabledColliders;

    /// <summary>True while it passes through the fighter who threw or dropped it.</summary>
    private bool _passesThroughOwner;

    /// <summary>The weapon with this id; null if it is gone.</summary>
    public static WeaponArmer? Find(int spawnId) => Array.Find(FindObjectsOfType<WeaponArmer>(), weapon => weapon.SpawnId == spawnId);

    public void Init(int spawnId, int idx) => (SpawnId, WeaponIndex) = (spawnId, idx);

    /// <summary>Called when a fighter has thrown the weapon, which then hurts whom it hits.</summary>
    public void SetThrowThisArmer(PlayerRootScript fighter, int layer)
    {
        Release(fighter, true);
        who = fighter;
    }

    /// <summary>Called when a fighter has dropped the weapon, which is harmless then.</summary>
    public void SetDropThisArmer(PlayerRootScript dropper)
    {
        Release(dropper, false);
        this.droper = dropper;
    }

    protected override void Awake()
    {
        _colliders = GetComponentsInChildren<Collider>(true);
        _body = GetComponent<Rigidbody>();
        if (_body != null)
        {
            _body.constraints |= RigidbodyConstraints.FreezePositionX;
            _body.angularDrag = 1;
            _body.drag = 0;
        }
    }

    protected override void Start()
    {
        hasBeenDiscard = true;
        // A black hole attracts it, too.
        DarkCricleObject.ins?.AddWeaponRigidbody(_body);
        this.FetchComponent<WeaponTransformUpwardStayer>();
    }

    protected override void FixedUpdate()
    {
        if (SpawnId < 0 || _body == null)
        {
            return;
        }
        var dt = Time.fixedDeltaTime;
        _time += dt;
        canbeArmer -= dt;
        dropTime -= dt;
        FollowHost(_body);
        _speed = _body.velocity.magnitude;
        _hasFlown |= _speed >= MinFlightSpeed;
        var isFresh = dropTime >= 0;
        if (canTakeDamage && _speed < MinFlightSpeed && (_hasFlown || !isFresh))
        {
            MakeHarmless();
        }
        else if (_passesThroughOwner && !isFresh)
        {
            RestoreCollisions();
        }
        if (!canTakeDamage && !isFresh)
        {
            _body.maxAngularVelocity = Math.Max(MaxLooseSpin, _body.angularVelocity.magnitude * SpinRetention);
        }
        if (!_hasEnabledColliders && _time > CollisionDelay)
        {
            _hasEnabledColliders = true;
            foreach (var collider in _colliders)
            {
                collider.enabled = true;
            }
        }
    }

    private void Release(PlayerRootScript owner, bool isDangerous)
    {
        if (_body != null)
        {
            _body.collisionGroup = owner.hipRig.collisionGroup;
        }
        hasBeenDiscard = hasBeenDependedcs = _passesThroughOwner = true;
        canTakeDamage = isDangerous;
        dropTime = FreshDropSeconds;
    }

    private void MakeHarmless()
    {
        canTakeDamage = false;
        RestoreCollisions();
    }

    private void RestoreCollisions()
    {
        _passesThroughOwner = false;
        _body!.collisionGroup = 0;
        foreach (var collider in _colliders)
        {
            collider.gameObject.layer = ConstLayers.Terrain;
        }
    }
}
