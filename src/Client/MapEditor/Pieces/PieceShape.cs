using Client.MapObjects;

namespace Client.MapEditor;

/// <summary>
/// The area that a piece covers: convex parts in its own plane of height (y) and width (z), given by their corners. With it, the editor needs no physics
/// to find pieces and overlaps.
/// </summary>
/// <param name="rotation">The rotation of a new piece, which counts as upright.</param>
public sealed class PieceShape(IReadOnlyList<Vector2[]> parts, Quaternion rotation)
{
    private readonly Quaternion _inverseRotation = Quaternion.Inverse(rotation);

    /// <summary>The x of each corner stands for z, as everywhere in this class.</summary>
    private readonly IReadOnlyList<Vector2[]> _parts = parts.Count > 0 ? parts : [Box(Vector2.zero, new(0.5f, 0.5f))];

    /// <summary>Measures a new piece, which has to be at the world's origin.</summary>
    public static PieceShape Measure(GameObject model) => new(
        model.GetComponent<GroundCell>() != null ? [Box(Vector2.zero, Vector2.one)]
        : [.. model.GetComponentsInChildren<Renderer>(true).Where(IsPartOfShape).Select(GetOutline)], model.transform.rotation);

    public static Vector2[] Box(Vector2 middle, Vector2 size)
    {
        var (a, b) = (size / 2, new Vector2(size.x, -size.y) / 2);
        return [middle - a, middle - b, middle + a, middle + b];
    }

    /// <summary>Beams and sparks reach far beyond the piece itself, and text is no part of it.</summary>
    internal static bool IsPartOfShape(Renderer part) => part is not (LineRenderer or ParticleSystem or TextMesh);

    public bool Contains(Transform transform, Vector3 point)
    {
        var local = rotation * transform.InverseTransformPoint(new Vector3(transform.position.x, point.y, point.z));
        return _parts.Any(part => GetSpan(part, local.z) is var (bottom, top) && bottom <= local.y && local.y <= top);
    }

    /// <summary>The distance from a point outside the piece to the nearest point that the piece covers.</summary>
    public float DistanceTo(Transform transform, Vector3 point) =>
        _parts.Select(part => GetCorners(part, transform)).Min(corners => corners.Min(a => corners.Min(b => DistanceTo(a, b, new(point.z, point.y)))));

    /// <summary>
    /// For each part that a vertical line at <paramref name="z"/> crosses: its span there, and its span at <paramref name="beside"/>, or at the part's
    /// nearer end if it doesn't reach that far.
    /// </summary>
    public IEnumerable<((float Bottom, float Top) Here, (float Bottom, float Top) Beside)> GetSpans(Transform transform, float z, float beside)
    {
        foreach (var corners in _parts.Select(part => GetCorners(part, transform)))
        {
            var (right, left) = (corners.Min(static corner => corner.x), corners.Max(static corner => corner.x));
            if (right <= z && z <= left)
            {
                yield return (GetSpan(corners, z), GetSpan(corners, Math.Clamp(beside, right, left)));
            }
        }
    }

    /// <summary>The axis-aligned box around the whole piece, at its place on the map.</summary>
    public Bounds GetBounds(Transform transform)
    {
        var (corners, depth) = (_parts.SelectMany(part => GetCorners(part, transform)).ToArray(), transform.position.x);
        var bounds = default(Bounds);
        bounds.SetMinMax(
            new(depth, corners.Min(static corner => corner.y), corners.Min(static corner => corner.x)),
            new(depth, corners.Max(static corner => corner.y), corners.Max(static corner => corner.x)));
        return bounds;
    }

    /// <summary>Whether two pieces overlap; touching isn't enough.</summary>
    public static bool Overlap(PieceShape a, Transform transformOfA, PieceShape b, Transform transformOfB) =>
        a._parts.Any(part => b._parts.Any(other => Overlap(a.GetCorners(part, transformOfA), b.GetCorners(other, transformOfB))));

    /// <summary>
    /// Cutouts, like ramps, need their exact outline: players also click on pieces right above a slope. For all others the bounding box is close enough.
    /// </summary>
    private static Vector2[] GetOutline(Renderer part)
    {
        if (part is ShapeRenderer { kind: ShapeKind.Cutout } cut)
        {
            return [.. cut.points.Select(point => cut.transform.TransformPoint(new Vector3(0, point.y * cut.size.y, point.x * cut.size.z)))
                .Select(static corner => new Vector2(corner.z, corner.y))];
        }
        var box = part.bounds;
        if (part is ShapeRenderer { kind: ShapeKind.Turned } lathed)
        {
            // Parts turned on a lathe may be tilted, like the dots on a ball: their bounding boxes would be much larger than the parts.
            var rings = lathed.points.SelectMany(point => Enumerable.Range(0, 8).Select(eighth => lathed.transform.TransformPoint(
                Vector3.Scale(lathed.size, Quaternion.AngleAxis(45 * eighth, Vector3.up) * new Vector3(point.x, point.y, 0))))).ToArray();
            box.SetMinMax(rings.Aggregate(Vector3.Min), rings.Aggregate(Vector3.Max));
        }
        return Box(new(box.center.z, box.center.y), new(box.size.z, box.size.y));
    }

    /// <summary>The corners of a part on the map.</summary>
    private Vector2[] GetCorners(Vector2[] part, Transform transform) => Array.ConvertAll(part, corner =>
    {
        var position = transform.TransformPoint(_inverseRotation * new Vector3(0, corner.y, corner.x));
        return new Vector2(position.z, position.y);
    });

    /// <summary>The span of a part on a vertical line, bounded by the lines between its corners.</summary>
    private static (float Bottom, float Top) GetSpan(Vector2[] corners, float x)
    {
        var (bottom, top) = (float.PositiveInfinity, float.NegativeInfinity);
        foreach (var a in corners)
        {
            foreach (var b in corners)
            {
                if (a.x <= x && x <= b.x)
                {
                    var y = Mathf.Lerp(a.y, b.y, Mathf.InverseLerp(a.x, b.x, x));
                    (bottom, top) = (Math.Min(bottom, y), Math.Max(top, y));
                }
            }
        }
        return (bottom, top);
    }

    /// <summary>The distance from a point to the segment between a and b.</summary>
    private static float DistanceTo(Vector2 a, Vector2 b, Vector2 point)
    {
        var offset = b - a;
        var fraction = a == b ? 0 : Mathf.Clamp01(Vector2.Dot(point - a, offset) / offset.sqrMagnitude);
        return (a + fraction * offset - point).magnitude;
    }

    /// <summary>Two parts don't overlap if a side of one of them separates them.</summary>
    private static bool Overlap(Vector2[] a, Vector2[] b)
    {
        const float Tolerance = 0.01f;
        foreach (var side in GetSides(a).Concat(GetSides(b)))
        {
            var axis = new Vector2(-side.y, side.x).normalized;
            var (fromA, toA) = Project(a, axis);
            var (fromB, toB) = Project(b, axis);
            if (toA <= fromB + Tolerance || toB <= fromA + Tolerance)
            {
                return false;
            }
        }
        return true;
    }

    private static IEnumerable<Vector2> GetSides(Vector2[] corners) => corners.Select((corner, i) => corners[(i + 1) % corners.Length] - corner);

    private static (float From, float To) Project(Vector2[] corners, Vector2 axis) =>
        (corners.Min(corner => Vector2.Dot(corner, axis)), corners.Max(corner => Vector2.Dot(corner, axis)));
}
