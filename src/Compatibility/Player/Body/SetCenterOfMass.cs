namespace Client.Player;

/// <summary>Sets the center of mass of its body.</summary>
public sealed class SetCenterOfMass : ScriptBehaviour
{
    /// <summary>In the body's own space.</summary>
    public Vector3 centerVector3;

    protected override void Start()
    {
        if (GetComponent<Rigidbody>() is { } body)
        {
            body.centerOfMass = centerVector3;
        }
    }
}
