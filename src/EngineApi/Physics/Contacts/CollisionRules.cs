using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace EngineApi;

/// <summary>Decides which colliders can touch each other.</summary>
internal sealed class CollisionRules : IBroadPhaseFilter, INarrowPhaseFilter
{
    private static readonly int[] s_ignoredLayers = new int[32];

    private readonly TriangleEdgeCollisionFilter _edges = new();

    public static void Reset() => Array.Clear(s_ignoredLayers);

    public static bool IsIgnored(int layerA, int layerB) => (s_ignoredLayers[layerA & 31] >> layerB & 1) != 0;

    public static void Ignore(int layerA, int layerB, bool ignore)
    {
        SetBit(ref s_ignoredLayers[layerA & 31], layerB, ignore);
        SetBit(ref s_ignoredLayers[layerB & 31], layerA, ignore);
    }

    /// <summary>Whether two colliders stop each other.</summary>
    public static bool CanCollide(Collider a, Collider b) => !a.isTrigger && !b.isTrigger && CanInteract(a, b);

    /// <summary>Whether two colliders collide or trigger each other; at least one must belong to a body.</summary>
    public static bool CanInteract(Collider a, Collider b)
    {
        if (ReferenceEquals(a.body, b.body))
        {
            return false;
        }
        if (a.body is { detectCollisions: false } || b.body is { detectCollisions: false })
        {
            return false;
        }
        if (IsIgnored(a.gameObject.layer, b.gameObject.layer) || a.ignored is not null && a.ignored.Contains(b))
        {
            return false;
        }
        return a.body is null || b.body is null
            || !(a.body.collisionGroup != 0 && a.body.collisionGroup == b.body.collisionGroup) && !a.body.HasJointDisablingCollisionWith(b.body);
    }

    /// <summary>
    /// Whether the library keeps track of a pair while the two are near each other. Excludes the limbs of one character, which are most pairs. When a value
    /// changes that the answer depends on, the shapes have to be added again, as <see cref="Rigidbody.collisionGroup"/> does.
    /// </summary>
    public static bool ShouldTrackPair(IDynamicTreeProxy proxyA, IDynamicTreeProxy proxyB)
    {
        var (a, b) = (GetCollider(proxyA).body, GetCollider(proxyB).body);
        return !ReferenceEquals(a, b) && (a is null || b is null || a.collisionGroup == 0 || a.collisionGroup != b.collisionGroup);
    }

    bool IBroadPhaseFilter.Filter(IDynamicTreeProxy proxyA, IDynamicTreeProxy proxyB) =>
        (proxyA is not PlacedShape a || proxyB is not PlacedShape b || a.CanReach(b, Time.fixedDeltaTime))
        && CanCollide(GetCollider(proxyA), GetCollider(proxyB));

    /// <summary>If neither of the two can yield, they aren't separated: the force would become infinite, and everything joined to them unstable.</summary>
    bool INarrowPhaseFilter.Filter(
        RigidBodyShape shapeA, RigidBodyShape shapeB, ref JVector pointA, ref JVector pointB, ref JVector normal, ref float penetration) =>
        (CanMoveAlong(shapeA, normal) || CanMoveAlong(shapeB, normal)) && _edges.Filter(shapeA, shapeB, ref pointA, ref pointB, ref normal, ref penetration);

    private static bool CanMoveAlong(RigidBodyShape shape, in JVector direction) =>
        GetCollider(shape).body is { } body && body.CanMoveAlong(direction.ToEngine());

    private static Collider GetCollider(IDynamicTreeProxy proxy) => proxy is PlacedShape placed ? placed.collider : ((IColliderShape)proxy).collider;

    private static void SetBit(ref int mask, int bit, bool value) => mask = value ? mask | 1 << bit : mask & ~(1 << bit);
}
