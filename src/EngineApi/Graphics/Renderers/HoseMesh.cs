namespace EngineApi;

/// <summary>The mesh of a <see cref="HoseRenderer"/>: rings along a curve, with round ends. It is bent again for every frame.</summary>
internal sealed class HoseMesh
{
    private const int SideCount = 16;
    private const int EndRingCount = 5;

    /// <summary>The maximum size of the pool for each number of points. Only many hoses that are removed at the same time exceed it.</summary>
    private const int MaxPooled = 100;

    private readonly int _pointCount;
    private readonly Vector3[] _vertices;
    private readonly Vector3[] _normals;
    private Vector3 _side;
    private int _nextVertex;

    private HoseMesh(int pointCount)
    {
        _pointCount = pointCount;
        var rings = pointCount + 2 * EndRingCount;
        _vertices = new Vector3[rings * (SideCount + 1)];
        _normals = new Vector3[_vertices.Length];
        var triangles = new List<int>();
        ShapeMeshes.AddGrid(triangles, 0, SideCount + 1, rings, isFlipped: false);
        Mesh = new Mesh { name = "Hose", vertices = _vertices, normals = _normals, triangles = [.. triangles] };
    }

    public Mesh Mesh { get; }

    private static Dictionary<int, Stack<HoseMesh>> Pools => RenderModule.current.hoseMeshPool;

    /// <param name="pointCount">How many points the curve will have.</param>
    public static HoseMesh Rent(int pointCount) => Pools.GetValueOrDefault(pointCount)?.TryPop(out var mesh) == true ? mesh : new HoseMesh(pointCount);

    /// <summary>Returns it to the pool, for the next hose with as many points.</summary>
    public void Return()
    {
        if (!Pools.TryGetValue(_pointCount, out var pool))
        {
            Pools.Add(_pointCount, pool = new());
        }
        if (pool.Count < MaxPooled)
        {
            pool.Push(this);
        }
        else
        {
            Object.DestroyImmediate(Mesh);
        }
    }

    public void UpdateShape(ReadOnlySpan<Vector3> points, ReadOnlySpan<float> widths)
    {
        // Always from the same side, or the mesh would slowly turn while the hose is at rest.
        (_nextVertex, _side) = (0, Vector3.right);
        var first = (points[1] - points[0]).normalized;
        for (var i = 0; i < EndRingCount; i++)
        {
            AddRing(points[0], first, widths[0] / 2, -90 + 90f * i / EndRingCount);
        }
        for (var i = 0; i < points.Length; i++)
        {
            var direction = points[Math.Min(i + 1, points.Length - 1)] - points[Math.Max(i - 1, 0)];
            AddRing(points[i], direction.normalized, widths[i] / 2, 0);
        }
        var last = (points[^1] - points[^2]).normalized;
        for (var i = 1; i <= EndRingCount; i++)
        {
            AddRing(points[^1], last, widths[^1] / 2, 90f * i / EndRingCount);
        }
        Mesh.RecalculateBounds();
    }

    /// <param name="latitude">The ring's place on a round end, in degrees: -90 at the first tip, 90 at the last one, and 0 between the ends.</param>
    private void AddRing(Vector3 center, Vector3 direction, float radius, float latitude)
    {
        direction = direction == Vector3.zero ? Vector3.up : direction;
        // Each ring begins on the same side as the one before it, or the mesh would be twisted.
        _side -= direction * Vector3.Dot(_side, direction);
        var otherDirection = Math.Abs(direction.y) < 0.9f ? Vector3.up : Vector3.right;
        _side = (_side.sqrMagnitude > 1e-6f ? _side : Vector3.Cross(direction, otherDirection)).normalized;
        var across = Vector3.Cross(direction, _side);
        var (sin, cos) = MathF.SinCos(latitude * Mathf.Deg2Rad);
        for (var i = 0; i <= SideCount; i++)
        {
            var (y, x) = MathF.SinCos(i * 2 * MathF.PI / SideCount);
            var normal = (_side * x + across * y) * cos + direction * sin;
            _normals[_nextVertex] = normal;
            _vertices[_nextVertex++] = center + normal * radius;
        }
    }
}
