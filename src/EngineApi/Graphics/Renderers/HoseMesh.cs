namespace EngineApi;

/// <summary>The mesh of a <see cref="HoseRenderer"/>: rings along a curve, with round ends. It is bent again for every frame.</summary>
internal sealed class HoseMesh
{
    private const int Sides = 16;
    private const int EndRings = 5;

    /// <summary>The pool's size for each length. More are only there at once when many hoses end together.</summary>
    private const int MostIdle = 100;

    private readonly int _points;
    private readonly Vector3[] _vertices;
    private readonly Vector3[] _normals;
    private Vector3 _side;
    private int _next;

    private HoseMesh(int points)
    {
        _points = points;
        var rings = points + 2 * EndRings;
        _vertices = new Vector3[rings * (Sides + 1)];
        _normals = new Vector3[_vertices.Length];
        var triangles = new List<int>();
        ShapeMeshes.AddGrid(triangles, 0, Sides + 1, rings, false);
        Mesh = new Mesh { name = "Hose", vertices = _vertices, normals = _normals, triangles = [.. triangles] };
    }

    public Mesh Mesh { get; }

    private static Dictionary<int, Stack<HoseMesh>> Idle => RenderModule.current.idleHoses;

    /// <param name="points">How many points the line will have.</param>
    public static HoseMesh Rent(int points) => Idle.GetValueOrDefault(points)?.TryPop(out var skin) == true ? skin : new HoseMesh(points);

    /// <summary>Returns it to the pool, for the next hose of that length.</summary>
    public void Return()
    {
        if (!Idle.TryGetValue(_points, out var idle))
        {
            Idle.Add(_points, idle = new());
        }
        if (idle.Count < MostIdle)
        {
            idle.Push(this);
        }
        else
        {
            Object.DestroyImmediate(Mesh);
        }
    }

    public void Bend(ReadOnlySpan<Vector3> points, ReadOnlySpan<float> widths)
    {
        // Always from the same side, or the mesh would slowly turn while the hose is at rest.
        (_next, _side) = (0, Vector3.right);
        var first = (points[1] - points[0]).normalized;
        for (var i = 0; i < EndRings; i++)
        {
            AddRing(points[0], first, widths[0] / 2, -90 + 90f * i / EndRings);
        }
        for (var i = 0; i < points.Length; i++)
        {
            var way = points[Math.Min(i + 1, points.Length - 1)] - points[Math.Max(i - 1, 0)];
            AddRing(points[i], way.normalized, widths[i] / 2, 0);
        }
        var last = (points[^1] - points[^2]).normalized;
        for (var i = 1; i <= EndRings; i++)
        {
            AddRing(points[^1], last, widths[^1] / 2, 90f * i / EndRings);
        }
        Mesh.RecalculateBounds();
    }

    /// <param name="latitude">Degrees towards the end of the hose; 0 on its straight part.</param>
    private void AddRing(Vector3 center, Vector3 way, float radius, float latitude)
    {
        way = way == Vector3.zero ? Vector3.up : way;
        // Each ring begins on the same side as the one before it, or the mesh would be twisted.
        _side -= way * Vector3.Dot(_side, way);
        _side = _side.sqrMagnitude > 1e-6f ? _side.normalized : Vector3.Cross(way, Math.Abs(way.y) < 0.9f ? Vector3.up : Vector3.right).normalized;
        var across = Vector3.Cross(way, _side);
        var (sin, cos) = MathF.SinCos(latitude * Mathf.Deg2Rad);
        for (var i = 0; i <= Sides; i++)
        {
            var (y, x) = MathF.SinCos(i * 2 * MathF.PI / Sides);
            var normal = (_side * x + across * y) * cos + way * sin;
            _normals[_next] = normal;
            _vertices[_next++] = center + normal * radius;
        }
    }
}
