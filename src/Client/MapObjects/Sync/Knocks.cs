using Client.Multiplayer;
using Client.Player;

namespace Client.MapObjects;

/// <summary>Plays a sound when a loose object hits something hard or is hit.</summary>
public sealed class Knocks : ScriptBehaviour
{
    /// <summary>The least sudden change of speed that counts as a knock. Falling and rolling change it less.</summary>
    private const float Softest = 6;
    private const float Loudest = 20;

    /// <summary>And at least this part of the speed: the host's poses don't come quite evenly, so the speed of flying objects always seems to change.</summary>
    private const float LeastPart = 0.5f;

    /// <summary>Seconds without a sound after a knock, while the object topples over.</summary>
    private const float Rest = 0.15f;

    /// <summary>Seconds after a knock until the next is as loud as ever: a ball may dance on a trampoline for minutes.</summary>
    private const float Recovery = 2;

    /// <summary>The distance from an edge box's middle within which there is no sound: objects fall out there, and nothing visible stops them.</summary>
    private const float EdgeSize = 3;

    public AudioClip? clip;

    private Rigidbody? _body;
    private Vector3 _speed;
    private Vector3? _place;
    private double _heardAt = double.NegativeInfinity;

    /// <summary>Takes a position that the host has sent.</summary>
    internal void Follow(Vector3 place)
    {
        if (_place is { } last)
        {
            Feel((place - last) / PoseBatch.Pause, place);
        }
        _place = place;
    }

    protected override void Awake() => _body = GetComponent<Rigidbody>();

    protected override void FixedUpdate()
    {
        if (_body.Alive() is { isKinematic: false } body)
        {
            Feel(body.velocity, transform.position);
        }
    }

    private static bool IsAtEdge(Vector3 place) => IMatch.Live?.edgebox_gaming.Edges is { } edges && !edges.Contains(place, EdgeSize);

    private void Feel(Vector3 speed, Vector3 place)
    {
        var change = (speed - _speed).magnitude;
        var least = Math.Max(Softest, LeastPart * Math.Max(speed.magnitude, _speed.magnitude));
        _speed = speed;
        var quiet = (float)(Time.time - _heardAt);
        if (change >= least && quiet >= Rest && !IsAtEdge(place))
        {
            _heardAt = Time.time;
            BattleSound.PlayAt(place, clip, Mathf.Clamp01(change / Loudest) * Mathf.Clamp01(quiet / Recovery));
        }
    }
}
