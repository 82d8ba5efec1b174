/*
 * Fetches the object's Rigidbody once at the start, then adds torque in each physics step; without
 * a body it does nothing.
 */
namespace Client.MapObjects;

/// <summary>Twists its body all the time, like a motor.</summary>
public sealed class AddTorqueAlways : ScriptBehaviour
{
    public ForceMode mode;
    public float force;
    public float forceMultiplier = 100;
    /// <summary>
    /// A world axis, not normalized: doubling its length doubles the torque.
    /// </summary>
    public Vector3 dir = Vector3.left;

    private Rigidbody? rig;

    protected override void Start() => rig = GetComponent<Rigidbody>();

    protected override void FixedUpdate()
    {
        if (rig != null)
        {
            rig.AddTorque(dir * (force * forceMultiplier), mode);
        }
    }
}
