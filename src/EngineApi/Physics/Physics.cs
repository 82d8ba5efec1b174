/*
 * Offers the game's static entry points to the physics module that is currently running. Begin
 * stores the module and resets the shared settings, End lets go of it, and a query made outside of
 * that time throws. The many public overloads only rearrange their arguments: rays end in Raycast
 * of the module's queries, while spheres and boxes pass through private methods that clean up the
 * size and then call Sweep or Overlap. Results are written into a span, whose length decides how
 * many hits are wanted: one for a yes-or-no question, or the length of a buffer.
 */
using Jitter2.Collision;

namespace EngineApi;

/// <summary>
/// Gravity, collision rules between layers, and queries. Queries return the nearest hit first; all but <see cref="RaycastLastStep"/> use the current
/// positions of objects. A cast shape reports what it overlaps at its start with distance 0 and point (0, 0, 0); a ray ignores colliders that it starts in.
/// </summary>
public static class Physics
{
    /// <summary>
    /// As an int, -1 has all 32 bits set, one for each layer.
    /// </summary>
    public const int AllLayers = -1;

    public const int DefaultRaycastLayers = AllLayers;

    /// <summary>
    /// Null before Begin and after End; other code reads it through the property below, which turns
    /// null into an exception.
    /// </summary>
    private static PhysicsModule? s_module;

    /// <summary>Stronger than on earth, so that the small figures fall quickly.</summary>
    public static Vector3 gravity { get; set; }

    /// <summary>Whether queries find triggers unless their own parameter says otherwise.</summary>
    public static bool queriesHitTriggers { get; set; }

    internal static PhysicsModule module => s_module ?? throw new InvalidOperationException("The engine runs without physics.");

    internal static PhysicsQueries queries => module.queries;

    /// <summary>
    /// Gravity, the trigger setting and the layer rules are static and outlive a module, so they
    /// are reset here. Whatever the game set before this call is lost.
    /// </summary>
    internal static void Begin(PhysicsModule module)
    {
        s_module = module;
        gravity = new Vector3(0, -20, 0);
        queriesHitTriggers = true;
        CollisionRules.Reset();
    }

    internal static void End(PhysicsModule module)
    {
        // Only the current module may clear the field: if a new module has already begun, the late
        // end of the old one must not disconnect it.
        if (ReferenceEquals(s_module, module))
        {
            s_module = null;
        }
    }

    public static void IgnoreLayerCollision(int layer1, int layer2, bool ignore = true) => CollisionRules.Ignore(layer1, layer2, ignore);

    public static bool GetIgnoreLayerCollision(int layer1, int layer2) => CollisionRules.IsIgnored(layer1, layer2);

    /// <summary>Lets two colliders pass through each other.</summary>
    public static void IgnoreCollision(Collider collider1, Collider collider2, bool ignore = true)
    {
        // Each collider is told about the other, so the pair is recorded from both sides. The two
        // calls must stay together, also when ignore is false and the pair may collide again.
        collider1.Ignore(collider2, ignore);
        collider2.Ignore(collider1, ignore);
    }

    public static bool Raycast(
        Vector3 origin, Vector3 direction, float maxDistance = float.PositiveInfinity, int layerMask = AllLayers,
        QueryTriggerInteraction triggers = QueryTriggerInteraction.UseGlobal) =>
        Raycast(new Ray(origin, direction), out _, maxDistance, layerMask, triggers);

    public static bool Raycast(
        Vector3 origin, Vector3 direction, out RaycastHit hitInfo, float maxDistance = float.PositiveInfinity, int layerMask = AllLayers,
        QueryTriggerInteraction triggers = QueryTriggerInteraction.UseGlobal) =>
        Raycast(new Ray(origin, direction), out hitInfo, maxDistance, layerMask, triggers);

    public static bool Raycast(
        Ray ray, float maxDistance = float.PositiveInfinity, int layerMask = AllLayers,
        QueryTriggerInteraction triggers = QueryTriggerInteraction.UseGlobal) =>
        Raycast(ray, out _, maxDistance, layerMask, triggers);

    public static bool Raycast(
        Ray ray, out RaycastHit hitInfo, float maxDistance = float.PositiveInfinity, int layerMask = AllLayers,
        QueryTriggerInteraction triggers = QueryTriggerInteraction.UseGlobal)
    {
        // The result must have a value before a reference to it can be passed on, and this is what
        // the caller gets when nothing is hit.
        hitInfo = default;
        // The span covers just the caller's variable, so the query has room for one hit, the
        // nearest, and writes it there directly. The returned number is then 0 or 1.
        return queries.Raycast(ray, maxDistance, new QueryFilter(layerMask, triggers), new Span<RaycastHit>(ref hitInfo)) > 0;
    }

    /// <summary>
    /// A ray cast for visual effects: it uses the positions after the last step. All other queries first update the physics engine with everything that the
    /// game has moved, and how often that happens can affect the next step.
    /// </summary>
    public static bool RaycastLastStep(Ray ray, out RaycastHit hitInfo, float maxDistance, int layerMask)
    {
        hitInfo = default;
        // Triggers are left out here even while queriesHitTriggers is true.
        var filter = new QueryFilter(layerMask, QueryTriggerInteraction.Ignore);
        // This flag is the difference from the other ray casts: it keeps a purely visual query
        // from bringing the physics up to date in the middle of a frame.
        return queries.Raycast(ray, maxDistance, filter, new Span<RaycastHit>(ref hitInfo), usesLastStep: true) > 0;
    }

    /// <summary>
    /// The length of the line becomes the maximum distance, so nothing behind the end is reported:
    /// from (0, 0, 0) to (0, 0, 5), the ray stops after 5. Triggers follow the global setting.
    /// </summary>
    public static bool Linecast(Vector3 start, Vector3 end, out RaycastHit hitInfo, int layerMask = AllLayers) =>
        Raycast(new Ray(start, end - start), out hitInfo, Vector3.Distance(start, end), layerMask);

    public static RaycastHit[] RaycastAll(
        Vector3 origin, Vector3 direction, float maxDistance = float.PositiveInfinity, int layerMask = AllLayers,
        QueryTriggerInteraction triggers = QueryTriggerInteraction.UseGlobal) =>
        RaycastAll(new Ray(origin, direction), maxDistance, layerMask, triggers);

    /// <summary>
    /// FindAll runs the given query on a buffer that it provides, so the number of hits needn't be
    /// known beforehand. ToArray then gives the caller an array of its own.
    /// </summary>
    public static RaycastHit[] RaycastAll(
        Ray ray, float maxDistance = float.PositiveInfinity, int layerMask = AllLayers,
        QueryTriggerInteraction triggers = QueryTriggerInteraction.UseGlobal) =>
        queries.FindAll(hits => RaycastNonAlloc(ray, hits, maxDistance, layerMask, triggers)).ToArray();

    /// <summary>
    /// Only as many entries as the returned number belong to this cast. A completely filled buffer
    /// can mean that further hits were left out.
    /// </summary>
    public static int RaycastNonAlloc(
        Vector3 origin, Vector3 direction, RaycastHit[] results, float maxDistance = float.PositiveInfinity, int layerMask = AllLayers,
        QueryTriggerInteraction triggers = QueryTriggerInteraction.UseGlobal) =>
        RaycastNonAlloc(new Ray(origin, direction), results, maxDistance, layerMask, triggers);

    /// <summary>Fills the caller's buffer with the nearest hits and returns their number.</summary>
    public static int RaycastNonAlloc(
        Ray ray, RaycastHit[] results, float maxDistance = float.PositiveInfinity, int layerMask = AllLayers,
        QueryTriggerInteraction triggers = QueryTriggerInteraction.UseGlobal) =>
        queries.Raycast(ray, maxDistance, new QueryFilter(layerMask, triggers), results);

    public static bool SphereCast(
        Vector3 origin, float radius, Vector3 direction, out RaycastHit hitInfo, float maxDistance = float.PositiveInfinity, int layerMask = AllLayers,
        QueryTriggerInteraction triggers = QueryTriggerInteraction.UseGlobal)
    {
        hitInfo = default;
        // The span in fourth place selects the private overload, where the radius is cleaned up.
        // All sphere casts come together there.
        return SphereCast(origin, radius, direction, new Span<RaycastHit>(ref hitInfo), maxDistance, layerMask, triggers) > 0;
    }

    public static bool SphereCast(
        Ray ray, float radius, out RaycastHit hitInfo, float maxDistance = float.PositiveInfinity, int layerMask = AllLayers,
        QueryTriggerInteraction triggers = QueryTriggerInteraction.UseGlobal) =>
        SphereCast(ray.origin, radius, ray.direction, out hitInfo, maxDistance, layerMask, triggers);

    public static RaycastHit[] SphereCastAll(
        Vector3 origin, float radius, Vector3 direction, float maxDistance = float.PositiveInfinity, int layerMask = AllLayers,
        QueryTriggerInteraction triggers = QueryTriggerInteraction.UseGlobal) =>
        queries.FindAll(hits => SphereCastNonAlloc(origin, radius, direction, hits, maxDistance, layerMask, triggers)).ToArray();

    /// <summary>
    /// The array's length limits the number of hits.
    /// </summary>
    public static int SphereCastNonAlloc(
        Vector3 origin, float radius, Vector3 direction, RaycastHit[] results, float maxDistance = float.PositiveInfinity, int layerMask = AllLayers,
        QueryTriggerInteraction triggers = QueryTriggerInteraction.UseGlobal) =>
        SphereCast(origin, radius, direction, results.AsSpan(), maxDistance, layerMask, triggers);

    /// <summary>
    /// The orientation is nullable because a default quaternion is all zeros, which is no rotation;
    /// null stands for an unrotated box.
    /// </summary>
    public static bool BoxCast(
        Vector3 center, Vector3 halfExtents, Vector3 direction, out RaycastHit hitInfo, Quaternion? orientation = null,
        float maxDistance = float.PositiveInfinity, int layerMask = AllLayers, QueryTriggerInteraction triggers = QueryTriggerInteraction.UseGlobal)
    {
        hitInfo = default;
        return BoxCast(center, halfExtents, direction, new Span<RaycastHit>(ref hitInfo), orientation, maxDistance, layerMask, triggers) > 0;
    }

    public static RaycastHit[] BoxCastAll(
        Vector3 center, Vector3 halfExtents, Vector3 direction, Quaternion? orientation = null, float maxDistance = float.PositiveInfinity,
        int layerMask = AllLayers, QueryTriggerInteraction triggers = QueryTriggerInteraction.UseGlobal) =>
        queries.FindAll(hits => BoxCastNonAlloc(center, halfExtents, direction, hits, orientation, maxDistance, layerMask, triggers)).ToArray();

    /// <summary>
    /// Here the orientation comes after the buffer and before the distance; in BoxCast it comes
    /// after the hit.
    /// </summary>
    public static int BoxCastNonAlloc(
        Vector3 center, Vector3 halfExtents, Vector3 direction, RaycastHit[] results, Quaternion? orientation = null,
        float maxDistance = float.PositiveInfinity, int layerMask = AllLayers, QueryTriggerInteraction triggers = QueryTriggerInteraction.UseGlobal) =>
        BoxCast(center, halfExtents, direction, results.AsSpan(), orientation, maxDistance, layerMask, triggers);

    public static bool CheckSphere(
        Vector3 position, float radius, int layerMask = AllLayers, QueryTriggerInteraction triggers = QueryTriggerInteraction.UseGlobal)
    {
        // Only whether something is there matters, so room for one hit is enough, and the hit
        // itself is dropped.
        RaycastHit first = default;
        return OverlapSphere(position, radius, new Span<RaycastHit>(ref first), layerMask, triggers) > 0;
    }

    /// <summary>
    /// The search works with hits, as casts do; GetColliders then keeps only the collider of each.
    /// </summary>
    public static Collider[] OverlapSphere(
        Vector3 position, float radius, int layerMask = AllLayers, QueryTriggerInteraction triggers = QueryTriggerInteraction.UseGlobal) =>
        GetColliders(queries.FindAll(hits => OverlapSphere(position, radius, hits.AsSpan(), layerMask, triggers)));

    public static int OverlapSphereNonAlloc(
        Vector3 position, float radius, Collider[] results, int layerMask = AllLayers,
        QueryTriggerInteraction triggers = QueryTriggerInteraction.UseGlobal)
    {
        // The query writes hits but the caller wants colliders, so the hits go to a temporary
        // buffer first. Asking for the length of results keeps the number of hits within what the
        // caller's array can take.
        var hits = queries.GetBuffer(results.Length);
        // Arguments are evaluated before the call, so the overlap has filled the buffer by the
        // time the copying starts.
        return CopyColliders(hits, OverlapSphere(position, radius, hits, layerMask, triggers), results);
    }

    public static bool CheckBox(
        Vector3 center, Vector3 halfExtents, Quaternion? orientation = null, int layerMask = AllLayers,
        QueryTriggerInteraction triggers = QueryTriggerInteraction.UseGlobal)
    {
        RaycastHit first = default;
        return OverlapBox(center, halfExtents, new Span<RaycastHit>(ref first), orientation, layerMask, triggers) > 0;
    }

    /// <summary>
    /// Half extents run from the center to the faces: (1, 1, 1) searches a box with edges of length
    /// 2.
    /// </summary>
    public static Collider[] OverlapBox(
        Vector3 center, Vector3 halfExtents, Quaternion? orientation = null, int layerMask = AllLayers,
        QueryTriggerInteraction triggers = QueryTriggerInteraction.UseGlobal) =>
        GetColliders(queries.FindAll(hits => OverlapBox(center, halfExtents, hits.AsSpan(), orientation, layerMask, triggers)));

    public static int OverlapBoxNonAlloc(
        Vector3 center, Vector3 halfExtents, Collider[] results, Quaternion? orientation = null, int layerMask = AllLayers,
        QueryTriggerInteraction triggers = QueryTriggerInteraction.UseGlobal)
    {
        // As for spheres, the buffer is as long as the caller's array, so colliders beyond that
        // length are left out.
        var hits = queries.GetBuffer(results.Length);
        return CopyColliders(hits, OverlapBox(center, halfExtents, hits, orientation, layerMask, triggers), results);
    }

    private static int SphereCast(
        Vector3 origin, float radius, Vector3 direction, Span<RaycastHit> results, float maxDistance, int layerMask, QueryTriggerInteraction triggers)
    {
        // Cleaned up before use, so that the shape and its extents below are made from the same
        // radius.
        radius = ClampSize(radius);
        // A sphere looks the same from all sides, so its bounding box extends by the radius along
        // each axis and no rotation is needed.
        return queries.Sweep(
            SupportPrimitives.CreateSphere(radius), Vector3.one * radius, origin, Quaternion.identity, direction,
            maxDistance, new QueryFilter(layerMask, triggers), results);
    }

    private static int BoxCast(
        Vector3 center, Vector3 halfExtents, Vector3 direction, Span<RaycastHit> results, Quaternion? orientation, float maxDistance, int layerMask,
        QueryTriggerInteraction triggers)
    {
        halfExtents = ClampExtents(halfExtents);
        var rotation = orientation ?? Quaternion.identity;
        // The shape is described in its own space and rotated by the query, whereas the extents
        // are those of the upright box around the rotated one. Passing the plain half extents
        // would cut off the corners of a rotated box.
        return queries.Sweep(
            SupportPrimitives.CreateBox(halfExtents.ToJitter()), GetAxisAlignedExtents(halfExtents, rotation), center,
            rotation, direction, maxDistance, new QueryFilter(layerMask, triggers), results);
    }

    private static int OverlapSphere(Vector3 position, float radius, Span<RaycastHit> results, int layerMask, QueryTriggerInteraction triggers)
    {
        radius = ClampSize(radius);
        // The same shape and extents as for a cast, but without a direction or a distance.
        return queries.Overlap(
            SupportPrimitives.CreateSphere(radius), Vector3.one * radius, position, Quaternion.identity, new QueryFilter(layerMask, triggers), results);
    }

    private static int OverlapBox(
        Vector3 center, Vector3 halfExtents, Span<RaycastHit> results, Quaternion? orientation, int layerMask, QueryTriggerInteraction triggers)
    {
        halfExtents = ClampExtents(halfExtents);
        var rotation = orientation ?? Quaternion.identity;
        // The rotation is used twice, for the shape and for its extents, and must be the same in
        // both.
        return queries.Overlap(
            SupportPrimitives.CreateBox(halfExtents.ToJitter()), GetAxisAlignedExtents(halfExtents, rotation), center, rotation,
            new QueryFilter(layerMask, triggers), results);
    }

    // A size of 0 is a point, a line or a sheet; the queries need a little thickness.
    private static float ClampSize(float size) => float.IsFinite(size) ? Math.Max(Math.Abs(size), 1e-4f) : 1e-4f;

    /// <summary>
    /// Each axis is cleaned up by itself, so a flat box keeps its other sizes: (0, -2, NaN) becomes
    /// (0.0001, 2, 0.0001).
    /// </summary>
    private static Vector3 ClampExtents(Vector3 halfExtents) => new(ClampSize(halfExtents.x), ClampSize(halfExtents.y), ClampSize(halfExtents.z));

    /// <summary>Half the size of the axis-aligned box around a rotated one.</summary>
    private static Vector3 GetAxisAlignedExtents(Vector3 halfExtents, Quaternion rotation)
    {
        // The vectors from the center to three neighboring faces, in world space. Each corner of
        // the box is a sum of these three, with either sign.
        var (x, y, z) = (rotation * Vector3.right * halfExtents.x, rotation * Vector3.up * halfExtents.y, rotation * Vector3.forward * halfExtents.z);
        // Along each world axis, the farthest corner is the one where all three parts have the
        // same sign, hence the sum of absolute values. A box of (1, 1, 1) turned by 45 degrees
        // about y yields about (1.41, 1, 1.41).
        return new Vector3(
            Math.Abs(x.x) + Math.Abs(y.x) + Math.Abs(z.x),
            Math.Abs(x.y) + Math.Abs(y.y) + Math.Abs(z.y),
            Math.Abs(x.z) + Math.Abs(y.z) + Math.Abs(z.z));
    }

    private static Collider[] GetColliders(ReadOnlySpan<RaycastHit> hits)
    {
        var colliders = new Collider[hits.Length];
        // The new array is exactly as long as the hits, so the returned number says nothing new
        // here.
        CopyColliders(hits, hits.Length, colliders);
        return colliders;
    }

    /// <summary>
    /// The count must not exceed either length, or the indexing throws. It is returned unchanged so
    /// that the callers that fill a buffer can pass it straight on.
    /// </summary>
    private static int CopyColliders(ReadOnlySpan<RaycastHit> hits, int count, Collider[] into)
    {
        // Stops at the count, not at the end of the array: later entries keep what the caller had
        // in them.
        for (var i = 0; i < count; i++)
        {
            into[i] = hits[i].collider;
        }
        return count;
    }
}
