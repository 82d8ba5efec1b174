namespace EngineApi;

/// <summary>A point where two colliders touch.</summary>
public struct ContactPoint
{
    public Vector3 point { get; internal set; }

    /// <summary>Points away from the other collider, toward the one that gets the event.</summary>
    public Vector3 normal { get; internal set; }

    /// <summary>The distance between them at this point; below 0 if they overlap.</summary>
    public float separation { get; internal set; }

    public Collider thisCollider { get; internal set; }

    public Collider otherCollider { get; internal set; }
}
