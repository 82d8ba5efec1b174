using Client.Data;

namespace Client.Player;

/// <summary>Lets cloth and tails lag behind what they hang on, and swing back.</summary>
public sealed class SpringBone : ScriptBehaviour
{
    private const float StepsPerSecond = 60;

    /// <summary>How far it swings at most, in degrees.</summary>
    private const float MaxDegrees = 75;

    /// <summary>How strongly it is pulled back to its place.</summary>
    public float stiffness = 0.14f;
    /// <summary>The part of its speed that remains after a sixtieth of a second.</summary>
    public float swing = 0.82f;

    /// <summary>For pieces on the back, so that they don't swing into it.</summary>
    public bool isOnBack;

    /// <summary>The place on the torso where garments are attached; null for pieces that aren't on the back.</summary>
    private Transform? _back;
    private Quaternion _restRotation;
    private Vector3 _tip;
    private Vector3 _speed;
    private bool _isInitialized;

    protected override void Awake() => _restRotation = transform.localRotation;

    protected override void Start() => _back = isOnBack ? GetComponentInParent<CharacterSkin>(true)?.amounts[(int)SkinPartType.Torso] : null;

    protected override void LateUpdate()
    {
        // Drawn positions are smoothed. With those of the physics steps, the piece would tremble while the character runs.
        var (position, parentRotation) = (transform.drawnPosition, transform.parent!.drawnRotation);
        var restDirection = parentRotation * _restRotation * Vector3.down;
        var wanted = position + restDirection;
        if (!_isInitialized)
        {
            (_isInitialized, _tip, _speed) = (true, wanted, Vector3.zero);
        }
        var frames = Math.Min(Time.deltaTime * StepsPerSecond, 4);
        _speed = (_speed + (wanted - _tip) * (stiffness * frames)) * MathF.Pow(swing, frames);
        _tip += _speed * frames;
        var turn = Quaternion.RotateTowards(Quaternion.identity, Quaternion.FromToRotation(restDirection, _tip - position), MaxDegrees);
        if (_back.Alive() is { } back)
        {
            var (direction, forward) = (turn * restDirection, back.drawnRotation * Vector3.forward);
            turn = Quaternion.FromToRotation(restDirection, direction - forward * Math.Max(0, Vector3.Dot(direction, forward)));
            _speed -= forward * Math.Max(0, Vector3.Dot(_speed, forward));
        }
        _tip = position + turn * restDirection;
        transform.localRotation = Quaternion.Inverse(parentRotation) * turn * parentRotation * _restRotation;
    }
}
