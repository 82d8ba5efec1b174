namespace Client.MapObjects;

/// <summary>Kicks several bodies once, when this object starts.</summary>
public abstract class InitialImpulse : ScriptBehaviour
{
    /// <summary>The speed that each body gets.</summary>
    public float force = 40;

    /// <summary>Whether each body flies along its own forward axis instead of this object's.</summary>
    public bool selfForward;

    protected abstract IEnumerable<Rigidbody> Bodies();

    protected override void Start()
    {
        foreach (var body in Bodies())
        {
            body.AddForce((selfForward ? body.transform.forward : transform.forward) * force, ForceMode.VelocityChange);
        }
    }
}

/// <summary>Kicks the bodies of the object and its descendants forward, in spite of the class's name.</summary>
public sealed class ApplyRigidbodyForceDownword : InitialImpulse
{
    protected override IEnumerable<Rigidbody> Bodies() => GetComponentsInChildren<Rigidbody>();
}
