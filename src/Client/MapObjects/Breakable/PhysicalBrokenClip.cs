using Client.Multiplayer;
using Client.Player;
using Client.Presentation;
using Client.Weapons;
using Wire.Battle;

namespace Client.MapObjects;

/// <summary>
/// A piece of a wall. It hangs still until a strong hit breaks it out, with all the pieces near it. The host decides whether a hit is strong
/// enough; the other clients work out from the same numbers which pieces fall.
/// </summary>
public sealed class PhysicalBrokenClip : ScriptBehaviour, ISyncableObject
{
    /// <summary>The strength that a hit must exceed to break the piece.</summary>
    public const float LimitForce = 15;

    private const float ImpulseFactor = 300.1f;
    private const float MinBodyMass = 311.1f;
    private const float ForcePerSpeed = 0.1001f;
    private const float BodyHitMultiplier = 11.1f;
    private const float SnowRadius = 2.01f;

    /// <summary>Seconds for which a past blast still throws pieces: other clients see the blast before the host reports that the wall breaks.</summary>
    private const float BlastMemorySeconds = 1;

    /// <summary>The mass of a piece once it has broken out; in the wall it is heavier.</summary>
    public float looseMass = 12;

    private int _id;
    private bool _hasBrokenWall;
    private Rigidbody? _body;
    private Rigidbody[] _wallPieces = [];
    private MeshRenderer? _mesh;

    /// <summary>The last blast that has reached the piece, and when.</summary>
    private (BlastForce Blast, double Time)? _lastBlast;

    /// <summary>The player whose shot or blast has hit the piece last.</summary>
    [NotCloned] public PlayerRootScript? who;

    public SyncableObjectKind Kind => SyncableObjectKind.WallPiece;

    /// <summary>The piece's id in its level. Only accepts positive ids.</summary>
    [NotCloned]
    public int SpawnId
    {
        get => _id;
        set => _id = value > 0 ? value : _id;
    }

    public void Init(int id) => this._id = id;

    /// <summary>Remembers a blast that has reached the piece: it can't fly while it hangs, but may break out in a moment.</summary>
    public void RememberBlast(in BlastForce blast) => _lastBlast = (blast, Time.fixedTime);

    /// <summary>On the host, breaks the piece if a hit is strong enough: the length of the force times the multiplier is its strength.</summary>
    /// <param name="netMsg">Whether the host has already broken it: then it breaks without this check.</param>
    public void CheckBrokenable(Vector3 force, float multiplier, bool netMsg)
    {
        if (netMsg)
        {
            Shatter(force, multiplier);
        }
        else if (IBattleConnection.Live.IsHost && !_hasBrokenWall && force.magnitude * multiplier > LimitForce && Shatter(force, multiplier))
        {
            IBattleConnection.Live.Send(new BreakWallPiece(_id, new(force), multiplier));
        }
    }

    /// <summary>Breaks the piece on a client after the host has broken it.</summary>
    public void SyncBroken(Vector3 force, float multiplier) => CheckBrokenable(force, multiplier, netMsg: true);

    /// <summary>Hides the wall's broken pieces from a latecomer, who has missed the hits that threw them: they would still stand there.</summary>
    public void HideBrokenPiecesOfWall()
    {
        foreach (var body in _wallPieces)
        {
            if (body != null && !body.isKinematic)
            {
                body.gameObject.SetActive(false);
            }
        }
    }

    public void SetId(int number)
    {
        SpawnId = number;
        MultiPlayerMgr.ins?.AddDestroyPiece(this, number);
    }

    public void SetLevelRunning(bool running) { }

    public void Unregister() { }

    protected override void Awake() => _body = GetComponent<Rigidbody>();

    protected override void Start()
    {
        // So deep that nothing slips past in front of it or behind it.
        transform.localScale = new Vector3(1, 1, 10);
        _mesh = GetComponent<MeshRenderer>();
        _wallPieces = transform.parent is { } group ? group.GetComponentsInChildren<Rigidbody>(true) : [];
        if (_body != null)
        {
            _body.constraints = RigidbodyConstraints.FreezePositionX | RigidbodyConstraints.FreezeRotationY | RigidbodyConstraints.FreezeRotationZ;
        }
    }

    protected override void OnCollisionEnter(Collision collision)
    {
        if (IMatch.IsWaitingForLevel || collision.rigidbody is not { } body || body.GetComponent<TagPhysicalBrokenIgnore>() != null)
        {
            return;
        }
        if (collision.gameObject.CompareTag("Death"))
        {
            gameObject.SetActive(false);
        }
        else if (body.mass > MinBodyMass)
        {
            CheckBrokenable(collision.relativeVelocity * ForcePerSpeed, BodyHitMultiplier, netMsg: false);
        }
    }

    /// <summary>Breaks out the piece and those near it; the nearest fly fastest. False when the piece can't be broken.</summary>
    private bool Shatter(Vector3 force, float multiplier)
    {
        if (_body == null || _mesh == null || transform.parent is not { } group)
        {
            return false;
        }
        var middle = _mesh.bounds.center;
        var reach = force.magnitude / LimitForce * multiplier;
        Detach(_body, Vector3.zero);
        foreach (var body in _wallPieces)
        {
            if (body == null || ReferenceEquals(body, _body) || body.GetComponent<MeshRenderer>() is not { } other)
            {
                continue;
            }
            var distance = Vector3.Distance(middle, other.bounds.center);
            if (distance < reach)
            {
                Detach(body, force * ((1 - distance / reach) * ImpulseFactor));
            }
        }
        foreach (var snow in group.GetComponentsInChildren<PhysicalBrokenSnownPiece>())
        {
            if (reach + SnowRadius > Vector3.Distance(middle, snow.transform.position))
            {
                snow.Broken();
            }
        }
        _hasBrokenWall = true;
        // Removes the snow on the wall.
        GetComponentInParent<PhysicalBrokenClipParent>()?.OnBlockHit();
        return true;
    }

    // One blast hits many pieces of a wall, but each piece flies only once.
    private void Detach(Rigidbody body, Vector3 impulse)
    {
        if (body.isKinematic)
        {
            body.isKinematic = false;
            body.AddForce(impulse / body.mass, ForceMode.VelocityChange);
            body.mass = looseMass;
            if (body.GetComponent<PhysicalBrokenClip>()?._lastBlast is var (blast, time) && Time.fixedTime - time < BlastMemorySeconds)
            {
                blast.Throw(body);
            }
        }
    }
}
