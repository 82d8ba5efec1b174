using Client.Data;

namespace Client.Player;

/// <summary>Lets cloth and tails lag behind what they hang on, and swing back.</summary>
public sealed class SpringBone : ScriptBehaviour
{
    private const float Rate = 60;

    /// <summary>How far it swings at most, in degrees.</summary>
    private const float Reach = 75;

    /// <summary>The part of the way back that it makes in a sixtieth of a second, and the part of its swing that is left then.</summary>
    public float stiffness = 0.14f;
    public float swing = 0.82f;

    /// <summary>For pieces on the back, so that they don't swing into it.</summary>
    public bool isOnBack;

    private Transform? _back;
    private Quaternion _rest;
    private Vector3 _end;
    private Vector3 _speed;
    private bool _hangs;

    protected override void Awake() => _rest = transform.localRotation;

    protected override void Start() => _back = isOnBack ? GetComponentInParent<CharacterSkin>(true)?.amounts[(int)SkinPartType.Torso] : null;

    protected override void LateUpdate()
    {
        // The drawn position, which is smoothed: the character moves in physics steps, and on a runner the piece would tremble.
        var (place, holder) = (transform.drawnPosition, transform.parent!.drawnRotation);
        var still = holder * _rest * Vector3.down;
        var wanted = place + still;
        if (!_hangs)
        {
            (_hangs, _end, _speed) = (true, wanted, Vector3.zero);
        }
        var frames = Math.Min(Time.deltaTime * Rate, 4);
        _speed = (_speed + (wanted - _end) * (stiffness * frames)) * MathF.Pow(swing, frames);
        _end += _speed * frames;
        var turn = Quaternion.RotateTowards(Quaternion.identity, Quaternion.FromToRotation(still, _end - place), Reach);
        if (_back.Alive() is { } back)
        {
            var (way, ahead) = (turn * still, back.drawnRotation * Vector3.forward);
            turn = Quaternion.FromToRotation(still, way - ahead * Math.Max(0, Vector3.Dot(way, ahead)));
            _speed -= ahead * Math.Max(0, Vector3.Dot(_speed, ahead));
        }
        _end = place + turn * still;
        transform.localRotation = Quaternion.Inverse(holder) * turn * holder * _rest;
    }
}
