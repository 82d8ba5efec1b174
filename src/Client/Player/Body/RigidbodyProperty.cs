namespace Client.Player;

/// <summary>Tunes all bodies of a character at once.</summary>
public sealed class RigidbodyProperty : ScriptBehaviour
{
    /// <summary>The tag of bodies that keep their own drag, even if it is 0.</summary>
    public const string IgnoreDragTag = "IgnoreDrag";
    /// <summary>The tag of objects whose direct children aren't changed at all.</summary>
    public const string IgnoreChildrenTag = "IgnoreRigidbody";

    /// <summary>The drag of bodies that have none of their own.</summary>
    public float drag;

    /// <summary>Radians a second.</summary>
    public float maxAngularVelocity = 1000;

    public float weightMultiplier = 1;

    protected override void Start()
    {
        foreach (var body in GetComponentsInChildren<Rigidbody>())
        {
            if (body.transform.parent is { } parent && parent.CompareTag(IgnoreChildrenTag))
            {
                continue;
            }
            if (!body.CompareTag(IgnoreDragTag))
            {
                body.drag = body.drag == 0 ? drag : body.drag;
                body.gameObject.AddComponent<DragProcessor>();
            }
            body.mass *= weightMultiplier;
            body.maxAngularVelocity = maxAngularVelocity;
        }
    }
}

/// <summary>Marks the bodies without <see cref="RigidbodyProperty.IgnoreDragTag"/>. The game itself never reads it.</summary>
public sealed class DragProcessor : ScriptBehaviour;
