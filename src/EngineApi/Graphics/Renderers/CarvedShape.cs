namespace EngineApi;

/// <summary>The meshes of a cutout or a lathed shape, one for each level of detail. Equal shapes share them.</summary>
internal sealed class CarvedShape
{
    private const int Finest = 3;

    private static readonly Dictionary<string, CarvedShape> s_known = [];

    private readonly Mesh?[] _meshes = new Mesh?[Finest + 1];
    private readonly ShapeKind _kind;
    private readonly Vector2[] _points;
    private readonly float _thickness;
    private readonly float _rounding;

    private CarvedShape(ShapeKind kind, List<Vector2> points, Vector3 size, float rounding)
    {
        (_kind, _thickness, _rounding) = (kind, size.x, rounding);
        _points = [.. points.Select(point => new Vector2(point.x * size.z, point.y * size.y))];
    }

    public static CarvedShape Of(ShapeKind kind, List<Vector2> points, Vector3 size, float rounding)
    {
        var key = $"{kind} {size} {rounding} {string.Join(' ', points)}";
        if (!s_known.TryGetValue(key, out var shape))
        {
            s_known.Add(key, shape = new CarvedShape(kind, points, size, rounding));
        }
        return shape;
    }

    /// <summary>The mesh with as much detail as is visible at this scale.</summary>
    public Mesh For(float pixelsPerUnit, bool outlined)
    {
        if (_kind == ShapeKind.Cutout && !outlined && _thickness * pixelsPerUnit < 1.5f)
        {
            // The sides are too thin to be visible; only outlines need them.
            return Get(0);
        }
        return Get(Math.Min(ShapeMeshes.Steps((_kind == ShapeKind.Turned ? _thickness / 2 : _rounding) * pixelsPerUnit) + 1, Finest));
    }

    private Mesh Get(int steps)
    {
        if (_meshes[steps] is not { } mesh)
        {
            mesh = _kind == ShapeKind.Turned ? MeshBuilder.Turn(_points, 8 * steps) : MeshBuilder.Extrude(_points, _thickness, _rounding, steps);
            mesh.name = $"{_kind} {steps}";
            mesh.ofShadow = steps > 1 ? Get((steps + 1) / 2) : null;
            _meshes[steps] = mesh;
        }
        return mesh;
    }
}
