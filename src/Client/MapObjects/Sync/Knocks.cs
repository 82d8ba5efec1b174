using Client.Links;
using Client.Player;

namespace Client.MapObjects;

/// <summary>On a loose thing: one hears when it strikes something hard, or is struck.</summary>
public sealed class Knocks : ScriptBehaviour
{
    /// <summary>So much must its speed change at once. Falling and rolling change it less.</summary>
    private const float Softest = 6;
    private const float Loudest = 20;

    /// <summary>While it topples over.</summary>
    private const float Rest = 0.15f;

    public AudioClip? clip;

    private Rigidbody? _body;
    private Vector3 _speed;
    private Vector3? _place;
    private double _heardAt;

    /// <summary>The host has told where it is now.</summary>
    internal void Follow(Vector3 place)
    {
        if (_place is { } last)
        {
            Feel((place - last) / PoseBatch.Pause);
        }
        _place = place;
    }

    protected override void Awake() => _body = GetComponent<Rigidbody>();

    protected override void FixedUpdate()
    {
        if (_body.Alive() is { isKinematic: false } body)
        {
            Feel(body.velocity);
        }
    }

    private void Feel(Vector3 speed)
    {
        var change = (speed - _speed).magnitude;
        _speed = speed;
        if (change >= Softest && Time.time >= _heardAt + Rest)
        {
            _heardAt = Time.time;
            BattleSound.PlayAt(transform.position, clip, Mathf.Clamp01(change / Loudest));
        }
    }
}
