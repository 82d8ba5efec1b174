namespace Client.Player;

/// <summary>Wings that beat, faster the faster their owner moves up or down.</summary>
public sealed class Flutter : ScriptBehaviour
{
    private const float Degrees = 22;

    private Rigidbody? _body;
    private Quaternion _rest;
    private double _beat;

    protected override void Start() => (_body, _rest) = (GetComponentInParent<Rigidbody>(), transform.localRotation);

    protected override void Update()
    {
        _beat += Time.deltaTime * (3 + (_body == null ? 0 : Math.Min(30, MathF.Abs(_body.velocity.y) * 3)));
        var beat = (float)Math.Sin(_beat) * Degrees;
        transform.localRotation = _rest * Quaternion.Euler(beat / 2, beat, 0);
    }
}
