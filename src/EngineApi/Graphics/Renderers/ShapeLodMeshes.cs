namespace EngineApi;

/// <summary>The meshes of an extruded outline (cutout) or a lathed profile (turned), one for each level of detail. Equal shapes share them.</summary>
internal sealed class ShapeLodMeshes
{
    private const int MaxSteps = 3;

    private static readonly Dictionary<string, ShapeLodMeshes> s_cache = [];

    /// <summary>By the number of steps that subdivide round edges; at 0, for a cutout without sides.</summary>
    private readonly Mesh?[] _meshes = new Mesh?[MaxSteps + 1];
    private readonly ShapeKind _kind;
    private readonly Vector2[] _points;

    /// <summary>For a turned shape, its diameter.</summary>
    private readonly float _thickness;
    private readonly float _rounding;

    private ShapeLodMeshes(ShapeKind kind, List<Vector2> points, Vector3 size, float rounding)
    {
        (_kind, _thickness, _rounding) = (kind, size.x, rounding);
        _points = [.. points.Select(point => new Vector2(point.x * size.z, point.y * size.y))];
    }

    public static ShapeLodMeshes GetOrCreate(ShapeKind kind, List<Vector2> points, Vector3 size, float rounding)
    {
        var key = $"{kind} {size} {rounding} {string.Join(' ', points)}";
        if (!s_cache.TryGetValue(key, out var meshes))
        {
            s_cache.Add(key, meshes = new ShapeLodMeshes(kind, points, size, rounding));
        }
        return meshes;
    }

    /// <summary>The mesh with as much detail as is visible at this scale.</summary>
    public Mesh GetMesh(float pixelsPerUnit, bool outlined)
    {
        if (_kind == ShapeKind.Cutout && !outlined && _thickness * pixelsPerUnit < 1.5f)
        {
            // The sides are too thin to be visible; only outlines need them.
            return Get(0);
        }
        return Get(Math.Min(ShapeMeshes.GetSteps((_kind == ShapeKind.Turned ? _thickness / 2 : _rounding) * pixelsPerUnit) + 1, MaxSteps));
    }

    private Mesh Get(int steps)
    {
        if (_meshes[steps] is not { } mesh)
        {
            mesh = _kind == ShapeKind.Turned ? MeshBuilder.Lathe(_points, 8 * steps) : MeshBuilder.Extrude(_points, _thickness, _rounding, steps);
            mesh.name = $"{_kind} {steps}";
            mesh.shadowMesh = steps > 1 ? Get((steps + 1) / 2) : null;
            _meshes[steps] = mesh;
        }
        return mesh;
    }
}
