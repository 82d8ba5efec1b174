namespace Client.Player;

/// <summary>Limits the angular velocity of its body.</summary>
[ExecutionOrder(1)]
public sealed class RigidbodyPropertyModifier : ScriptBehaviour
{
    /// <summary>Radians a second.</summary>
    public float maxAngular;

    [NotCloned]
    public Rigidbody? rig;

    protected override void Start()
    {
        rig = GetComponent<Rigidbody>();
        if (rig != null)
        {
            rig.maxAngularVelocity = maxAngular;
        }
    }
}
