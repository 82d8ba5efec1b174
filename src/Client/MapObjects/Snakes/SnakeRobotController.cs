using Client.Data;
using Client.Multiplayer;
using Client.Player;
using Wire.Battle;

namespace Client.MapObjects;

/// <summary>
/// A snake that roams a level, chases fighters near it, bites them and holds on. Each client simulates it; since the simulations drift apart, the host
/// sends the snake's position and prey.
/// </summary>
public sealed class SnakeRobotController : ScriptBehaviour
{
    private const float WakeUpDelay = 0.5f;

    /// <summary>Seconds without a bite after which it gives up its prey.</summary>
    private const float PreyTimeout = 10;
    private const float Sight = 10;
    private const float SearchInterval = 0.1f;
    private const float BiteInterval = 0.4f;
    private const int BiteDamage = 5;

    /// <summary>The maximum number of seconds between two messages of the host.</summary>
    private const float StateInterval = 1;

    /// <summary>If it is farther than this from its position on the host, it is moved there. On a slow connection, smaller distances are normal.</summary>
    private const float MaxPositionError = 3;

    /// <summary>A snake lies on the ground if the middle of any part is at most this far above it. The parts wriggle.</summary>
    private const float LyingDistance = 0.8f;

    /// <summary>Below this height, or below the level if that is lower, it is removed.</summary>
    private const float FallHeight = -25;

    /// <summary>The body part that leads the others.</summary>
    public Rigidbody head = null!;

    /// <summary>The force that moves it.</summary>
    public float strength = 8182;

    /// <summary>How far from its head it can bite.</summary>
    public float reach = 1;

    /// <summary>How strongly it pulls its prey to its mouth, and presses it down.</summary>
    public float pull = 1;
    public float press = 1;

    public AudioClip? biteSound;

    private Rigidbody[] _bodies = [];
    private PlayerRootScript? _owner;
    private PlayerRootScript? _prey;
    private float _age;
    private float _sinceBite;
    private double _nextSearch;
    private double _nextStateMessage;
    private float _wrigglePhase;
    private float _wriggleSpeed;

    // Decreases while the prey is out of reach. Starts high enough for a bite at once, unless the snake has to chase its prey first.
    private float _secondsInReach = 1;

    [NotCloned] public int id { get; private set; }

    /// <summary>The direction from its tail to its head.</summary>
    public Vector3 Direction => ((head.position - _bodies[^1].position) with { x = 0 }).normalized;

    /// <summary>Whether it lies on solid ground. A falling snake gives fighters no support to jump off.</summary>
    internal bool IsLying => Array.Exists(_bodies, static part =>
        Physics.Raycast(part.position, Vector3.down, out var hit, LyingDistance, ConstLayers.Solid, QueryTriggerInteraction.Ignore)
        && !CharacterLayers.Contains(hit.transform!.root.gameObject.layer));

    /// <param name="owner">The fighter who has shot it from a weapon; it neither bites them nor collides with them.</param>
    public void Initialize(int number, PlayerRootScript? owner)
    {
        (id, _owner) = (number, owner);
        if (owner != null)
        {
            IgnoreCollisions(owner.GetComponentsInChildren<Collider>());
        }
    }

    /// <summary>Takes over the prey and position that the host has sent.</summary>
    /// <param name="target">The id of its prey; 0 for none. If that fighter doesn't exist here, or is dead, the snake keeps its prey.</param>
    /// <param name="position">The position of its head on the host; zero if the host hasn't sent any.</param>
    internal void ApplyHostState(int target, Vector3 position)
    {
        var prey = IMatch.Live?.characterWhoIsNotDeath.Find(fighter => fighter != null && fighter.syncPlayer.id == target);
        if (prey != null || target == 0)
        {
            SetPrey(prey);
        }
        var gap = position - head.position;
        if (position != Vector3.zero && gap.magnitude > MaxPositionError)
        {
            Array.ForEach(_bodies, body => body.position += gap);
        }
    }

    private void SetPrey(PlayerRootScript? prey) => (_prey, _sinceBite) = (prey, 0);

    protected override void Awake()
    {
        _bodies = GetComponentsInChildren<Rigidbody>();
        _wrigglePhase = Random.Range(0, 10);
        _wriggleSpeed = Random.Range(0.25f, 2);
        strength *= Random.Range(0.9f, 1.1f);
        // Otherwise snakes would lie on the level's lower edge, out of sight, and fighters who fall out of the level would land on them and survive.
        IgnoreCollisions(FindObjectsOfType<EdgeBox>(true).Select(static edge => edge.GetComponent<Collider>()!));
    }

    protected override void FixedUpdate()
    {
        var dt = Time.deltaTime;
        _age += dt;
        _sinceBite += dt;
        if (_sinceBite > PreyTimeout)
        {
            SetPrey(null);
        }
        if (_age < WakeUpDelay)
        {
            return;
        }
        if (head.position.y < Math.Min(FallHeight, IMatch.Live?.edgebox_gaming.Edges?.Down ?? FallHeight))
        {
            Destroy(gameObject);
            return;
        }
        Wriggle(dt);
        if (_prey.Alive() is { info.isNotAlive: false } prey)
        {
            Chase(prey, dt);
        }
        else
        {
            Roam(dt);
        }
        if (IBattleConnection.Live.IsHost && Time.time >= _nextStateMessage)
        {
            SendState();
        }
    }

    private void IgnoreCollisions(IEnumerable<Collider> others)
    {
        var parts = GetComponentsInChildren<Collider>();
        foreach (var other in others)
        {
            Array.ForEach(parts, part => Physics.IgnoreCollision(part, other));
        }
    }

    private void SendState()
    {
        _nextStateMessage = Time.time + StateInterval;
        IBattleConnection.Live.Send(new SnakeTarget(id, _prey.Alive() is { info.isNotAlive: false } prey ? prey.syncPlayer.id : 0, new(head.position)));
    }

    private bool CanBePrey(PlayerRootScript? fighter) =>
        fighter != null && !fighter.info.isNotAlive && fighter != _owner && Vector3.Distance(fighter.hipRig.position, head.position) < Sight;

    private void Wriggle(float dt)
    {
        for (var i = 0; i < _bodies.Length; i++)
        {
            _bodies[i].AddForce(
                Vector3.up * (((float)Math.Cos(_wriggleSpeed * (Time.time + _wrigglePhase) * -15 + i) - 0.3f) * dt * 3000), ForceMode.Acceleration);
        }
    }

    private void Chase(PlayerRootScript prey, float dt)
    {
        var offset = prey.hipRig.position - head.position;
        offset.x = 0;
        head.AddForce(new Vector3(0, offset.y > 0 ? 0.5f : 0, Math.Sign(offset.z)) * (strength * dt), ForceMode.Acceleration);
        if (offset.magnitude >= reach)
        {
            _secondsInReach = Math.Max(0, _secondsInReach - dt);
            return;
        }
        prey.hipRig.AddForce((-offset.normalized * pull + Vector3.down * press) * (dt * 30_000), ForceMode.Acceleration);
        _secondsInReach += dt;
        if (_secondsInReach > BiteInterval)
        {
            _secondsInReach = _sinceBite = 0;
            if (prey.playerDefence.isDefence)
            {
                prey.playerDefence.BlockHit(BiteDamage, prey.hipRig.GetComponent<RigidbodiesBodyUnit>()!, head.position, offset);
            }
            else
            {
                prey.health.TakeDamage(_owner, BiteDamage);
            }
            BattleSound.PlayOn(prey, biteSound);
        }
    }

    private void Roam(float dt)
    {
        var time = Time.time + _wrigglePhase;
        head.AddForce(Vector3.forward * ((float)Math.Cos(time * _wriggleSpeed) * dt * 4000)
            + Vector3.up * (((float)Math.Cos(time + 100) + 1) * strength * 0.3f * dt), ForceMode.Acceleration);
        if (!IBattleConnection.Live.IsHost || Time.time < _nextSearch)
        {
            return;
        }
        _nextSearch = Time.time + SearchInterval;
        IEnumerable<PlayerRootScript> all = IMatch.Live is { } match ? match.characterWhoIsNotDeath : FindObjectsOfType<PlayerRootScript>();
        if (all.LastOrDefault(CanBePrey) is { } near)
        {
            SetPrey(near);
            SendState();
        }
    }
}
