namespace EngineApi;

/// <summary>A collider that a query has found.</summary>
public struct RaycastHit
{
    public Collider collider { get; internal set; }

    public Vector3 point { get; set; }

    /// <summary>Away from the surface that was hit.</summary>
    public Vector3 normal { get; set; }

    public float distance { get; set; }

    public readonly Rigidbody? rigidbody => collider == null ? null : collider.body;

    /// <summary>The transform of the body that was hit, or of the collider if it has none.</summary>
    public readonly Transform? transform => collider == null ? null : (collider.body?.transform ?? collider.transform);
}
