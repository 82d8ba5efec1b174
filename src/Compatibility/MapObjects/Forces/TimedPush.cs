namespace Client.MapObjects;

/// <summary>Pushes its body again and again.</summary>
public abstract class TimedPush : ScriptBehaviour
{
    public ForceMode mode;
    public float force;
    public float forceMultiplier = 100;

    /// <summary>Seconds between two pushes.</summary>
    public float AddForceInterval = 0.2f;

    private float _elapsedSeconds;
    private Rigidbody? _rig;

    protected abstract void Push(Rigidbody body, float strength);

    protected override void Start() => _rig = GetComponent<Rigidbody>();

    // In physics steps, so that it pushes as hard at any frame rate.
    protected override void FixedUpdate()
    {
        _elapsedSeconds += Time.deltaTime;
        if (_rig != null && _elapsedSeconds > AddForceInterval)
        {
            _elapsedSeconds = 0;
            Push(_rig, force * forceMultiplier);
        }
    }
}

/// <summary>Pushes its body towards +z.</summary>
public sealed class ApplyRigidbodyForce : TimedPush
{
    public ApplyRigidbodyForce() => mode = ForceMode.VelocityChange;

    protected override void Push(Rigidbody body, float strength) => body.AddForce(Vector3.forward * strength, mode);
}

/// <summary>Applies torque to its body in the plane of the level.</summary>
public sealed class AddTorque : TimedPush
{
    protected override void Push(Rigidbody body, float strength) => body.AddTorque(Vector3.left * strength, mode);
}
