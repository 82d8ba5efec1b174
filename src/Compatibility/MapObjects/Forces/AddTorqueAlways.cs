/*
 * Looks up the body once in Start and applies the torque to it in each physics step; without a
 * body it does nothing.
 */
namespace Client.MapObjects;

/// <summary>Applies a constant torque to its body, like a motor.</summary>
public sealed class AddTorqueAlways : ScriptBehaviour
{
    public ForceMode mode;
    public float force;
    public float forceMultiplier = 100;
    public Vector3 dir = Vector3.left;

    private Rigidbody? _rig;

    protected override void Start() => _rig = GetComponent<Rigidbody>();

    protected override void FixedUpdate()
    {
        if (_rig != null)
        {
            // The length of dir counts too: with a force of 2 and the default multiplier, a unit
            // vector gives 200.
            _rig.AddTorque(dir * (force * forceMultiplier), mode);
        }
    }
}
