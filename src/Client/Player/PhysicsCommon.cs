using System.Buffers;

namespace Client.Player;

/// <summary>Physics queries for weapons and levels.</summary>
public static class PhysicsCommon
{
    /// <summary>What a projectile can hit.</summary>
    public enum CollisionObjectType
    {
        Player = 0,
        Wall = 1,
        Explosive = 2,
        DestructiblePiece = 3,
    }

    private const int MaxHits = 60;

    /// <summary>Moves the start of a ray from the middle of the level into a leg: a ray in the middle itself would pass between both legs.</summary>
    public static readonly Vector3 RayOffsetToHitLegs = new(-0.05f, 0, 0);

    /// <summary>Finds objects near a point. Handling them may start another search, so each result keeps its own buffer until it is disposed.</summary>
    public static NearbyObjects FindNearby(Vector3 point, float radius, int layerMask)
    {
        var hits = ArrayPool<RaycastHit>.Shared.Rent(MaxHits);
        return new NearbyObjects(hits, Physics.SphereCastNonAlloc(point, radius, Vector3.right, hits, radius, layerMask));
    }

    public readonly ref struct NearbyObjects(RaycastHit[] hits, int count)
    {
        public ReadOnlySpan<RaycastHit> Hits => hits.AsSpan(0, count);

        public void Dispose() => ArrayPool<RaycastHit>.Shared.Return(hits, clearArray: true);
    }
}
