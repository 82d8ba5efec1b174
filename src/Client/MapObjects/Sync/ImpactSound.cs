using Client.Multiplayer;
using Client.Player;

namespace Client.MapObjects;

/// <summary>Plays a sound when a loose object is hit or collides with something.</summary>
public sealed class ImpactSound : ScriptBehaviour
{
    /// <summary>The minimum sudden change of speed that counts as an impact. Falling and rolling change it less.</summary>
    private const float MinSpeedChange = 6;
    private const float MaxSpeedChange = 20;

    /// <summary>The minimum change relative to the speed: the host's poses arrive unevenly, so the speed of flying objects always seems to change.</summary>
    private const float MinSpeedChangeRatio = 0.5f;

    /// <summary>Seconds without a sound after an impact, while the object topples over.</summary>
    private const float SoundCooldown = 0.15f;

    /// <summary>Seconds after an impact until the next one has its full volume again: a ball may bounce on a trampoline for minutes.</summary>
    private const float VolumeRecoveryTime = 2;

    /// <summary>Objects this close to a level's edges, or beyond them, make no sound: they fall out there, and nothing visible stops them.</summary>
    private const float EdgeMargin = 3;

    public AudioClip? clip;

    private Rigidbody? _body;
    private Vector3 _lastVelocity;
    private Vector3? _lastPosition;
    private double _lastSoundTime = double.NegativeInfinity;

    /// <summary>Checks a position that the host has sent.</summary>
    internal void OnHostPosition(Vector3 position)
    {
        if (_lastPosition is { } last)
        {
            CheckImpact((position - last) / PoseBatch.Interval, position);
        }
        _lastPosition = position;
    }

    protected override void Awake() => _body = GetComponent<Rigidbody>();

    protected override void FixedUpdate()
    {
        if (_body.Alive() is { isKinematic: false } body)
        {
            CheckImpact(body.velocity, transform.position);
        }
    }

    private static bool IsAtEdge(Vector3 position) => IMatch.Live?.edgebox_gaming.Edges is { } edges && !edges.Contains(position, EdgeMargin);

    private void CheckImpact(Vector3 velocity, Vector3 position)
    {
        var change = (velocity - _lastVelocity).magnitude;
        var minChange = Math.Max(MinSpeedChange, MinSpeedChangeRatio * Math.Max(velocity.magnitude, _lastVelocity.magnitude));
        _lastVelocity = velocity;
        var sinceLastSound = (float)(Time.time - _lastSoundTime);
        if (change >= minChange && sinceLastSound >= SoundCooldown && !IsAtEdge(position))
        {
            _lastSoundTime = Time.time;
            BattleSound.PlayAt(position, clip, Mathf.Clamp01(change / MaxSpeedChange) * Mathf.Clamp01(sinceLastSound / VolumeRecoveryTime));
        }
    }
}
