namespace Client.MapObjects;

/// <summary>Scenery that always moves a little: it swings by some degrees and shifts back and forth, each piece with its own phase.</summary>
public sealed class Sway : ScriptBehaviour, IVisualOnly
{
    /// <summary>How far it swings to each side.</summary>
    public float degrees;
    /// <summary>How far it shifts to each side.</summary>
    public Vector3 way;

    /// <summary>Seconds for one full swing, there and back.</summary>
    public float period = 4;

    private Vector3 _home;
    private Quaternion _upright;
    private float _phase;

    public void Freeze() => enabled = false;

    protected override void Start()
    {
        _home = transform.localPosition;
        _upright = transform.localRotation;
        // The phase depends on the position, so that neighbors differ.
        _phase = (transform.position.z * 0.37f + transform.position.y * 0.61f) % 1 * period;
    }

    protected override void Update()
    {
        var swing = (float)Math.Sin((Time.time + _phase) / MathF.Max(period, 0.1f) * Math.Tau);
        transform.localPosition = _home + way * swing;
        transform.localRotation = _upright * Quaternion.Euler(degrees * swing, 0, 0);
    }
}
