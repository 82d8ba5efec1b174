using Client.Player;

namespace Client.MapObjects;

/// <summary>Bounces all bodies that land on it. All parts of a character get the same upward speed, however the character lands.</summary>
public sealed class Trampoline : ScriptBehaviour
{
    private const float BounceCooldown = 0.25f;

    /// <summary>The speed at which characters leave it.</summary>
    public float characterSpeed = 34;
    /// <summary>The speed at which all other objects leave it.</summary>
    public float objectSpeed = 15;

    /// <summary>Played when a character bounces.</summary>
    public AudioClip[] clips = [];

    /// <summary>The part that gives way under the feet.</summary>
    public Transform? cloth;

    private static readonly List<Rigidbody> s_bodies = [];

    private readonly Dictionary<Transform, double> _lastBounces = [];
    private Vector3 _clothPosition;
    private float _dip;

    protected override void Start() => _clothPosition = cloth == null ? default : cloth.localPosition;

    protected override void OnCollisionEnter(Collision collision)
    {
        var root = collision.transform.root;
        var character = root.GetComponent<PlayerRootScript>();
        var isCharacter = character != null;
        var target = isCharacter ? root : collision.transform;
        // The contact's normal points from the other body to this surface.
        if (collision.rigidbody == null || collision.contactCount == 0 || collision.GetContact(0).normal.y > -0.5f
            || _lastBounces.TryGetValue(target, out var last) && Time.time < last + BounceCooldown)
        {
            return;
        }
        _lastBounces[target] = Time.time;
        _dip = 1;
        target.GetComponentsInChildren(false, s_bodies);
        foreach (var body in s_bodies)
        {
            var velocity = body.velocity;
            body.velocity = new Vector3(velocity.x, isCharacter ? characterSpeed : objectSpeed, velocity.z);
        }
        s_bodies.Clear();
        if (character != null)
        {
            character.physics.posture.OnBounced();
            BattleSound.PlayActionSound(character, clips);
        }
    }

    protected override void Update()
    {
        if (_dip > 0 && cloth != null)
        {
            _dip = MathF.Max(0, _dip - Time.deltaTime * 3);
            cloth.localPosition = _clothPosition + new Vector3(0, -0.25f * _dip * MathF.Cos(_dip * 9), 0);
        }
    }
}
