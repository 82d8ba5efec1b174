using Client.Player;

namespace Client.MapObjects;

/// <summary>Pushes along all bodies that touch it.</summary>
public abstract class Conveyor : ScriptBehaviour
{
    /// <summary>The direction in which a conveyor belt runs: 1 or -1.</summary>
    public int dir = 1;

    /// <summary>An acceleration.</summary>
    public float force;

    /// <summary>Loose objects need a stronger push than characters to move as fast.</summary>
    public float forceMultiplierOthers = 3;

    private static readonly List<Rigidbody> s_bodies = [];

    /// <summary>The acceleration for a contact; the normal points out of the surface.</summary>
    protected abstract Vector3 GetAcceleration(Vector3 normal);

    protected override void OnCollisionStay(Collision collision)
    {
        if (collision.contactCount == 0)
        {
            return;
        }
        // The contact's normal points from the other body to this surface.
        var push = GetAcceleration(-collision.GetContact(0).normal);
        if (push == Vector3.zero)
        {
            return;
        }
        var root = collision.transform.root;
        var isCharacter = root.GetComponent<PlayerRootScript>() != null;
        (isCharacter ? root : collision.transform).GetComponentsInChildren(false, s_bodies);
        foreach (var body in s_bodies)
        {
            body.AddForce(isCharacter ? push : push * forceMultiplierOthers, ForceMode.Acceleration);
        }
        s_bodies.Clear();
    }
}
