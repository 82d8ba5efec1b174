namespace Client.Player;

/// <summary>How a limb swings when the character walks.</summary>
public sealed class PlayerPhysicialAnimation : ScriptBehaviour
{
    public enum RigidbodyApplyType
    {
        Torque = 0,
        Force = 1,
    }

    /// <summary>The strength while the leg on this limb's side is behind.</summary>
    public float back;

    /// <summary>The strength while that leg is in front.</summary>
    public float forward;

    public bool isLeft;
    public RigidbodyApplyType type;
    public ForceMode forceMode = ForceMode.Acceleration;

    /// <summary>The force or torque points in the direction of movement instead of along the limb's own right axis.</summary>
    public bool useHipVelocity;

    /// <summary>The limb's own body if null.</summary>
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
