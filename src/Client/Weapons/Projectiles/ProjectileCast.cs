namespace Client.Weapons;

/// <summary>Finds what is in the way of a projectile, the nearest first. Each result is only valid until the next call.</summary>
internal static class ProjectileCast
{
    private const float Radius = 0.3f;

    private static readonly RaycastHit[] s_hits = new RaycastHit[10];

    public static ReadOnlySpan<RaycastHit> CastRay(Vector3 from, Vector3 direction, float length, int mask) =>
        s_hits.AsSpan(0, Physics.RaycastNonAlloc(from, direction, s_hits, length, mask, QueryTriggerInteraction.Ignore));

    /// <summary>For near misses: a projectile is thicker than a line.</summary>
    public static ReadOnlySpan<RaycastHit> CastSphere(Vector3 from, Vector3 direction, float length, int mask) =>
        s_hits.AsSpan(0, Physics.SphereCastNonAlloc(from, Radius, direction, s_hits, length, mask, QueryTriggerInteraction.Ignore));
}
