/*
 * Answers ray, sweep, overlap and closest-point questions about the physics world. Ray, sweep and
 * overlap queries first take over pending scene changes, unless a ray asks for the state of the
 * last step. World searches gather candidates by bounding box in one shared list, then test each
 * exactly; those that fill a caller's buffer pass their hits through a HitList, which orders them
 * and tightens the distance limit. The candidate list and the hit buffer are reused, so a search
 * must not start inside another one's loop.
 */
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.DataStructures;
using Jitter2.LinearMath;

namespace EngineApi;

/// <summary>Finds colliders at the current positions of the scene objects.</summary>
internal sealed class PhysicsQueries(PhysicsModule physics)
{
    /// <summary>No world is larger; an infinite distance would only cost precision.</summary>
    private const float MaxDistance = 200_000;

    private readonly List<RigidBodyShape> _found = [];
    /// <summary>
    /// Only ever grows. Replacing it leaves spans handed out earlier pointing at the old array.
    /// </summary>
    private RaycastHit[] _buffer = new RaycastHit[64];

    private readonly struct Collector(List<RigidBodyShape> into) : ISink<IDynamicTreeProxy>
    {
        /// <summary>
        /// Both this cast and the one in GetCollider throw if the tree holds anything but shapes
        /// made for a collider.
        /// </summary>
        public void Add(in IDynamicTreeProxy item) => into.Add((RigidBodyShape)item);
    }

    /// <param name="usesLastStep">Whether to ignore what the game has moved since the last step.</param>
    public int Raycast(Ray ray, float maxDistance, QueryFilter filter, Span<RaycastHit> hits, bool usesLastStep = false)
    {
        if (!Prepare(ray.origin, ray.direction, ref maxDistance, usesLastStep) || hits.IsEmpty)
        {
            return 0;
        }
        var (origin, direction) = (ray.origin.ToJitter(), ray.direction.ToJitter());
        _found.Clear();
        var collector = new Collector(_found);
        // The tree gets no distance, so it may return shapes beyond the range; Cast sorts them
        // out.
        physics.world.DynamicTree.Query(ref collector, origin, direction);
        var list = new HitList(hits, maxDistance);
        foreach (var shape in _found)
        {
            // The limit shrinks once the buffer is full: with one slot and a hit at 5, a shape
            // whose box is entered at 7 is dropped before its exact test.
            if (filter.Includes(GetCollider(shape)) && Cast(shape, origin, direction, list.limit, out var hit))
            {
                list.Add(hit);
            }
        }
        return list.count;
    }

    /// <summary>
    /// Tests the collider's own shapes directly, without tree or filter. Each hit shortens the
    /// range, so a later shape replaces it only if it is no farther away.
    /// </summary>
    public bool Raycast(Collider collider, Ray ray, float maxDistance, out RaycastHit nearest)
    {
        nearest = default;
        if (!Prepare(ray.origin, ray.direction, ref maxDistance))
        {
            return false;
        }
        foreach (var shape in collider.shapes)
        {
            if (Cast(shape, ray.origin.ToJitter(), ray.direction.ToJitter(), maxDistance, out var hit))
            {
                nearest = hit;
                maxDistance = hit.distance;
            }
        }
        // The collider tells a hit from none, because a distance of 0 can be a real hit.
        return nearest.collider is not null;
    }

    /// <summary>Moves a shape along a line and finds what it hits on the way.</summary>
    public int Sweep<T>(
        in T moving, Vector3 extents, Vector3 origin, Quaternion rotation, Vector3 direction, float maxDistance, QueryFilter filter, Span<RaycastHit> hits)
        where T : ISupportMappable
    {
        // Makes distances along the way count in world units, which the end point below relies on.
        direction = direction.normalized;
        if (!Prepare(origin, direction, ref maxDistance) || hits.IsEmpty)
        {
            return 0;
        }
        // Needs the distance that Prepare has capped: an infinite one would give an end point that
        // is not finite.
        var end = origin + direction * maxDistance;
        // Encloses the whole way: from 0 to 10 along x with extents of 1, the box reaches from
        // (-1, -1, -1) to (11, 1, 1). A diagonal way brings in many shapes far off it, which the
        // exact sweep rejects.
        FindShapesInBox(Vector3.Min(origin, end) - extents, Vector3.Max(origin, end) + extents);
        var list = new HitList(hits, maxDistance);
        foreach (var shape in _found)
        {
            if (filter.Includes(GetCollider(shape)) && Sweep(shape, moving, extents, origin, rotation, direction, list.limit, out var hit))
            {
                list.Add(hit);
            }
        }
        return list.count;
    }

    /// <summary>Finds what a shape overlaps; colliders whose box is nearest to its center come first.</summary>
    public int Overlap<T>(in T queryShape, Vector3 extents, Vector3 center, Quaternion rotation, QueryFilter filter, Span<RaycastHit> hits)
        where T : ISupportMappable
    {
        if (!FiniteCheck.Validate(center, "position") || hits.IsEmpty)
        {
            return 0;
        }
        physics.Sync();
        FindShapesInBox(center - extents, center + extents);
        // Distance only ranks the overlaps here. Nothing is too far until the buffer is full; then
        // the farthest give way.
        var list = new HitList(hits, float.PositiveInfinity);
        foreach (var shape in _found)
        {
            var collider = GetCollider(shape);
            if (!filter.Includes(collider))
            {
                continue;
            }
            ref var body = ref shape.RigidBody.Data;
            if (NarrowPhase.Overlap(queryShape, shape, rotation.ToJitter(), body.Orientation, center.ToJitter(), body.Position))
            {
                var box = shape.WorldBoundingBox;
                // Clamping the center to the box gives the box's nearest point: for a box from 2
                // to 4 on x and a center at 1, that is 2, at distance 1. A center inside gives 0.
                var nearest = JVector.Min(JVector.Max(center.ToJitter(), box.Min), box.Max);
                list.Add(new RaycastHit { collider = collider, distance = (nearest.ToEngine() - center).magnitude });
            }
        }
        return list.count;
    }

    /// <summary>All hits of a search, however many; valid until the next search.</summary>
    public ReadOnlySpan<RaycastHit> FindAll(Func<RaycastHit[], int> search)
    {
        int count;
        // A full buffer may have cut hits off, so the search runs again with double the room until
        // a slot stays free. Exactly 64 hits in 64 slots therefore cost a second run, and the
        // search must be repeatable.
        while ((count = search(_buffer)) == _buffer.Length)
        {
            _buffer = new RaycastHit[_buffer.Length * 2];
        }
        return _buffer.AsSpan(0, count);
    }

    /// <summary>A buffer for a number of hits; valid until the next search.</summary>
    public Span<RaycastHit> GetBuffer(int length)
    {
        if (_buffer.Length < length)
        {
            _buffer = new RaycastHit[length];
        }
        return _buffer.AsSpan(0, length);
    }

    /// <summary>Finds the colliders that a trigger overlaps and may react to.</summary>
    public void FindInside(Collider trigger, List<Collider> inside)
    {
        // Uses the boxes and bodies as they stand, without syncing with the scene.
        inside.Clear();
        foreach (var own in trigger.shapes)
        {
            _found.Clear();
            var collector = new Collector(_found);
            physics.world.DynamicTree.Query(ref collector, own.WorldBoundingBox);
            ref var a = ref own.RigidBody.Data;
            foreach (var shape in _found)
            {
                var other = GetCollider(shape);
                // A collider with several shapes is listed once, and its other shapes skip the
                // exact test after the first overlap.
                if (!CollisionRules.CanInteract(trigger, other) || inside.Contains(other))
                {
                    continue;
                }
                ref var b = ref shape.RigidBody.Data;
                if (NarrowPhase.Overlap(own, shape, a.Orientation, b.Orientation, a.Position, b.Position))
                {
                    inside.Add(other);
                }
            }
        }
    }

    /// <summary>
    /// Doesn't sync; a caller that needs current positions does so first, as AddExplosionForce
    /// does. Gives back the position itself if the collider has no shapes, or as soon as one shape
    /// has no distance to it.
    /// </summary>
    public Vector3 ClosestPoint(Collider collider, Vector3 position)
    {
        var (nearest, shortest) = (position, float.PositiveInfinity);
        var point = SupportPrimitives.CreatePoint();
        foreach (var shape in collider.shapes)
        {
            ref var body = ref shape.RigidBody.Data;
            if (!NarrowPhase.Distance(point, shape, JQuaternion.Identity, body.Orientation, position.ToJitter(), body.Position,
                out _, out var onShape, out _, out var distance))
            {
                return position;
            }
            if (distance < shortest)
            {
                (nearest, shortest) = (onShape.ToEngine(), distance);
            }
        }
        return nearest;
    }

    private static Collider GetCollider(RigidBodyShape shape) => ((IColliderShape)shape).collider;

    /// <summary>
    /// Rejects a NaN distance, a bad vector or a zero direction before syncing, but a negative
    /// distance only afterwards. Zero is allowed, and infinity is cut to MaxDistance in the
    /// caller's variable.
    /// </summary>
    private bool Prepare(Vector3 origin, Vector3 direction, ref float maxDistance, bool usesLastStep = false)
    {
        if (float.IsNaN(maxDistance) || !FiniteCheck.Validate(origin, "origin") || !FiniteCheck.Validate(direction, "direction")
            || direction == Vector3.zero)
        {
            return false;
        }
        maxDistance = Math.Min(maxDistance, MaxDistance);
        if (!usesLastStep)
        {
            physics.Sync();
        }
        return maxDistance >= 0;
    }

    /// <summary>
    /// Replaces the shared list with shapes whose boxes meet this one; they are candidates, not yet
    /// hits.
    /// </summary>
    private void FindShapesInBox(Vector3 min, Vector3 max)
    {
        _found.Clear();
        var collector = new Collector(_found);
        physics.world.DynamicTree.Query(ref collector, new JBoundingBox(min.ToJitter(), max.ToJitter()));
    }

    /// <summary>
    /// Casts from a point near the shape, then adds the skipped part again: with a start of 499 and
    /// a hit 1.5 farther on, the distance is 500.5.
    /// </summary>
    private static bool Cast(RigidBodyShape shape, JVector origin, JVector direction, float maxDistance, out RaycastHit hit)
    {
        hit = default;
        if (!FindStartNear(shape.WorldBoundingBox, origin, direction, maxDistance, out var start))
        {
            return false;
        }
        // A ray that starts inside has no normal, and ignores the shape.
        if (!shape.RayCast(origin + direction * start, direction, out var normal, out var distanceFromStart) || normal == JVector.Zero
            || start + distanceFromStart > maxDistance)
        {
            return false;
        }
        hit = new RaycastHit
        {
            collider = GetCollider(shape),
            distance = start + distanceFromStart,
            point = (origin + direction * start + direction * distanceFromStart).ToEngine(),
            normal = normal.ToEngine(),
        };
        return true;
    }

    /// <summary>
    /// The extents are used along the world axes and never rotated, so they must cover the shape as
    /// it is turned, or hits get lost.
    /// </summary>
    private static bool Sweep<T>(
        RigidBodyShape shape, in T moving, Vector3 extents, Vector3 origin, Quaternion rotation, Vector3 direction, float maxDistance, out RaycastHit hit)
        where T : ISupportMappable
    {
        hit = default;
        var box = shape.WorldBoundingBox;
        // Growing the box by the extents lets the moving shape be treated as a point in the ray
        // test.
        box.Min -= extents.ToJitter();
        box.Max += extents.ToJitter();
        if (!FindStartNear(box, origin.ToJitter(), direction.ToJitter(), maxDistance, out var start))
        {
            return false;
        }
        var from = (origin + direction * start).ToJitter();
        if (!shape.Sweep(moving, rotation.ToJitter(), from, direction.ToJitter(), out _, out var point, out var normal, out var distanceFromStart)
            || start + distanceFromStart > maxDistance)
        {
            return false;
        }
        hit.collider = GetCollider(shape);
        // Distance and point keep their zeros. A start above 0 lies outside the grown box, so this
        // case belongs to a sweep that begins at its origin.
        if (normal == JVector.Zero)
        {
            // They overlapped from the start.
            hit.normal = -direction;
            return true;
        }
        hit.distance = start + distanceFromStart;
        hit.point = point.ToEngine();
        // Turned round, so that it points away from the surface that was hit.
        hit.normal = -normal.ToEngine();
        return true;
    }

    /// <summary>Finds a start close to a box: tests from far away are inexact.</summary>
    private static bool FindStartNear(in JBoundingBox box, in JVector origin, in JVector direction, float maxDistance, out float start)
    {
        start = 0;
        if (!box.RayIntersect(origin, direction, out var enter) || enter > maxDistance)
        {
            return false;
        }
        // One unit before the box, but never behind the origin: entering at 300 gives 299,
        // entering at 0.4 gives 0.
        start = Math.Max(0, enter - 1);
        return true;
    }
}
