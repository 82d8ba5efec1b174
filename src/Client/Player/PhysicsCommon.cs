namespace Client.Player;

/// <summary>What weapons and levels look for in the world of physics.</summary>
public static class PhysicsCommon
{
    /// <summary>What a projectile can meet.</summary>
    public enum CollisionObjectType
    {
        Player = 0,
        Wall = 1,
        Explosive = 2,
        DestructiblePiece = 3,
    }

    private static readonly RaycastHit[] s_reuseRaycastHits = new RaycastHit[60];

    /// <summary>What is near a point, the nearest first; good until the next search.</summary>
    public static ReadOnlySpan<RaycastHit> FindAround(Vector3 point, float radius, int layerMask) =>
        s_reuseRaycastHits.AsSpan(0, Physics.SphereCastNonAlloc(point, radius, Vector3.right, s_reuseRaycastHits, radius, layerMask));
}
