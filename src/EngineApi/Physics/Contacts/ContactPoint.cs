namespace EngineApi;

/// <summary>One place where two colliders touch.</summary>
public struct ContactPoint
{
    public Vector3 point { get; internal set; }

    /// <summary>Away from the other collider, towards the one that is told.</summary>
    public Vector3 normal { get; internal set; }

    /// <summary>How far apart they are here; below 0 when they overlap.</summary>
    public float separation { get; internal set; }

    public Collider thisCollider { get; internal set; }

    public Collider otherCollider { get; internal set; }
}
