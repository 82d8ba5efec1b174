namespace Client.Player;

/// <summary>How a limb is swung in a walk.</summary>
public sealed class PlayerPhysicialAnimation : ScriptBehaviour
{
    public enum RigidbodyApplyType
    {
        Torque = 0,
        Force = 1,
    }

    /// <summary>While this limb's side leads.</summary>
    public float back;

    /// <summary>While the other side leads.</summary>
    public float forward;

    public bool isLeft;
    public RigidbodyApplyType type;
    public ForceMode forceMode = ForceMode.Acceleration;

    /// <summary>Pushes along the way the character goes, not along the limb's own right axis.</summary>
    public bool useHipVelocity;

    /// <summary>Its own body when empty.</summary>
    public Rigidbody? rig;

    public void Apply(Vector3 force)
    {
        if (rig == null)
        {
            return;
        }
        if (type == RigidbodyApplyType.Torque)
        {
            rig.AddTorque(force, forceMode);
        }
        else
        {
            rig.AddForce(force, forceMode);
        }
    }

    protected override void Awake() => rig = rig == null ? GetComponent<Rigidbody>() : rig;
}
