using Client.Links;
using Client.Player;

namespace Client.MapObjects;

/// <summary>On a loose thing: one hears when it strikes something hard, or is struck.</summary>
public sealed class Knocks : ScriptBehaviour
{
    /// <summary>So much must its speed change at once. Falling and rolling change it less.</summary>
    private const float Softest = 6;
    private const float Loudest = 20;

    /// <summary>And by this part of it: the host's poses don't come quite evenly, so whatever flies seems to change its speed all the time.</summary>
    private const float LeastPart = 0.5f;

    /// <summary>While it topples over.</summary>
    private const float Rest = 0.15f;

    /// <summary>Seconds after a knock until the next is as loud as ever: a ball may dance on a trampoline for minutes.</summary>
    private const float Recovery = 2;

    /// <summary>From the middle of the box at an edge of the level. What touches one falls out, and is stopped by nothing that one sees.</summary>
    private const float EdgeSize = 3;

    public AudioClip? clip;

    private Rigidbody? _body;
    private Vector3 _speed;
    private Vector3? _place;
    private double _heardAt = double.NegativeInfinity;

    /// <summary>The host has told where it is now.</summary>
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

    private static bool IsAtEdge(Vector3 place) => IMatch.Live?.edgebox_gaming.Edges is { } edges && !edges.Surrounds(place, EdgeSize);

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
