namespace EngineApi;

/// <summary>
/// A rounded shape; most objects are made of these, as if of clay. Shapes of one kind can share draw calls even if sizes and colors differ; only cutouts
/// and profiles rotated around the vertical axis (<see cref="ShapeKind.Turned"/>) have to be equal for that.
/// </summary>
public sealed class ShapeRenderer : MeshRenderer
{
    private List<Vector2> _points = [];
    private ShapeLodMeshes? _lodMeshes;
    private (Vector3 Size, float Rounding) _lodMeshesKey;

    public ShapeKind kind { get; set; }

    public Vector3 size { get; set; } = Vector3.one;

    /// <summary>The radius of edges and corners.</summary>
    public float rounding { get; set; } = 0.1f;

    /// <summary>The height of a rim of another color along the top, like grass or icing; 0 for none.</summary>
    public float trimHeight { get; set; }

    public Color trimColor { get; set; } = Color.white;

    /// <summary>
    /// For a <see cref="ShapeKind.Cutout"/> its outline as (z, y) points, clockwise or not; for <see cref="ShapeKind.Turned"/> the profile as (radius, y)
    /// points from the bottom up. Both as fractions of the size, -0.5 to 0.5 (the radius 0 to 0.5).
    /// </summary>
    public List<Vector2> points
    {
        get => _points;
        set => (_points, _lodMeshes) = (value, null);
    }

    public override Bounds bounds => GetWorldBounds(transform.worldMatrix, new Bounds(Vector3.zero, size));

    private ShapeLodMeshes lodMeshes
    {
        get
        {
            if (_lodMeshes is null || _lodMeshesKey != (size, rounding))
            {
                _lodMeshesKey = (size, rounding);
                _lodMeshes = ShapeLodMeshes.GetOrCreate(kind, points, size, rounding);
            }
            return _lodMeshes;
        }
    }

    internal override void AddMeshes(MeshBatches meshes)
    {
        ref readonly var matrix = ref transform.worldMatrix;
        var (right, up, forward) = ((Vector3)matrix.GetColumn(0), (Vector3)matrix.GetColumn(1), (Vector3)matrix.GetColumn(2));
        if (kind is ShapeKind.Cutout or ShapeKind.Turned)
        {
            var largest = MathF.Sqrt(MathF.Max(right.sqrMagnitude, MathF.Max(up.sqrMagnitude, forward.sqrMagnitude)));
            Add(meshes, lodMeshes.GetMesh(largest * meshes.pixelsPerUnit, outlineWidth > 0), CreateInstance(matrix));
            return;
        }
        // The scale goes into the shape's size, so that the rounding stays round.
        // Left and right sides are the same, so mirroring can be dropped; a mirrored mesh would be drawn inside out.
        var mirrorSign = Vector3.Dot(Vector3.Cross(right, up), forward) < 0 ? -1 : 1;
        right *= mirrorSign;
        var scale = new Vector3(right.magnitude, up.magnitude, forward.magnitude);
        var half = Vector3.Scale(size, scale) / 2;
        var smallest = MathF.Min(half.x, MathF.Min(half.y, half.z));
        if (smallest <= 0)
        {
            return;
        }
        if (kind == ShapeKind.Sphere)
        {
            var ball = CreateInstance(matrix * Matrix4x4.Scale(size with { x = size.x * mirrorSign }));
            ball.shape = new(0, 0, 0, 0.5f);
            Add(meshes, ShapeMeshes.GetMesh(kind, MathF.Max(half.x, MathF.Max(half.y, half.z)) * meshes.pixelsPerUnit), ball);
            return;
        }
        var (x, y, z) = (right / scale.x, up / scale.y, forward / scale.z);
        var radius = kind switch
        {
            ShapeKind.Capsule => MathF.Min(half.x, half.z),
            _ => MathF.Min(rounding * MathF.Min(scale.x, MathF.Min(scale.y, scale.z)), smallest),
        };
        var instance = CreateInstance(new Matrix4x4(x, y, z, new Vector4(matrix.m03, matrix.m13, matrix.m23, 1)));
        instance.shape = new(half.x - radius, MathF.Max(0, half.y - radius), half.z - radius, radius);
        // Parts of levels have no outline and no darker lower part, so that many of them together look like one surface.
        instance.halfHeight = outlineWidth <= 0 ? 0 : MathF.Abs(x.y) * half.x + MathF.Abs(y.y) * half.y + MathF.Abs(z.y) * half.z;
        instance.trimColor = trimColor;
        instance.trimHeight = trimHeight;
        var curveRadius = kind is ShapeKind.Cylinder or ShapeKind.Cone ? MathF.Max(half.x, half.z) : radius;
        Add(meshes, ShapeMeshes.GetMesh(kind, curveRadius * meshes.pixelsPerUnit), instance);
    }

    /// <summary>Most parts of levels are seen exactly from the front. Their other half is only needed for outlines.</summary>
    private void Add(MeshBatches meshes, Mesh mesh, in MeshInstance instance) =>
        meshes.Add(outlineWidth <= 0 && instance.ShowsOnlyFront(meshes.viewDirection) ? mesh.frontHalf : mesh, this, instance);
}
