/*
 * Turns the object about the rotation stored in Start, computed afresh in each Update so that
 * swings don't accumulate.
 */
namespace Client.Player;

/// <summary>Lets wings beat, faster while their owner moves up or down.</summary>
public sealed class Flutter : ScriptBehaviour
{
    private const float Degrees = 22;

    private Rigidbody? _body;
    private Quaternion _restRotation;
    private double _phase;

    protected override void Start() => (_body, _restRotation) = (GetComponentInParent<Rigidbody>(), transform.localRotation);

    protected override void Update()
    {
        // Summing the phase avoids jumps when the pace changes: 3 radians per second at rest, 15
        // at vertical speed 4, at most 33.
        _phase += Time.deltaTime * (3 + (_body == null ? 0 : Math.Min(30, MathF.Abs(_body.velocity.y) * 3)));
        var beat = (float)Math.Sin(_phase) * Degrees;
        transform.localRotation = _restRotation * Quaternion.Euler(beat / 2, beat, 0);
    }
}
