namespace Client.Player;

/// <summary>Gives a body a centre of mass of its own.</summary>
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
