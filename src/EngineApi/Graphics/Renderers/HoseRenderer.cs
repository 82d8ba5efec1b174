namespace EngineApi;

/// <summary>
/// A soft tube along points on other objects, with rounded bends: arms, legs, tails, horns. It reads the positions of the points while it is
/// drawn, so it never lags behind.
/// </summary>
public sealed class HoseRenderer : LitRenderer
{
    private const int PointsPerBend = 9;

    /// <summary>How far a bend is pulled toward its control point; a plain curve would cut the corner.</summary>
    private const float BendStretch = 0.3f;

    private HoseMesh? _hoseMesh;
    private int _pointCount;

    /// <summary>At least two.</summary>
    public List<HoseControlPoint> controlPoints { get; set; } = [];

    /// <summary>The size of a rounded shape at its end, such as a hand or a shoe, which turns with the last control point's object. 0 for none.</summary>
    public Vector3 tipSize { get; set; }

    /// <summary>The middle of the tip, in the space of the last control point's object.</summary>
    public Vector3 tipOffset { get; set; }

    public Color tipColor { get; set; } = Color.white;

    public override Bounds bounds
    {
        get
        {
            var result = new Bounds(controlPoints.Count > 0 ? controlPoints[0].worldPosition : transform.position, Vector3.zero);
            var width = 0f;
            foreach (var point in controlPoints)
            {
                result.Encapsulate(point.worldPosition);
                width = MathF.Max(width, point.width);
            }
            result.Expand(width + (tipSize + tipOffset).magnitude * 2);
            return result;
        }
    }

    internal override void AddMeshes(MeshBatches meshes)
    {
        if (controlPoints.Count < 2)
        {
            return;
        }
        var count = Math.Max(2, (controlPoints.Count - 2) * (PointsPerBend - 1) + 1);
        if (_hoseMesh is null || _pointCount != count)
        {
            _hoseMesh?.Return();
            (_hoseMesh, _pointCount) = (HoseMesh.Rent(count), count);
        }
        Span<Vector3> points = stackalloc Vector3[count];
        Span<float> widths = stackalloc float[count];
        BuildLine(points, widths);
        _hoseMesh.UpdateShape(points, widths);
        meshes.Add(_hoseMesh.Mesh, this, CreateInstance(Matrix4x4.identity));
        if (tipSize != Vector3.zero && controlPoints[^1].at is { } holder && holder != null)
        {
            AddTip(meshes, holder);
        }
    }

    protected override void OnDestroyed()
    {
        _hoseMesh?.Return();
        _hoseMesh = null;
    }

    private void BuildLine(Span<Vector3> points, Span<float> widths)
    {
        (points[0], widths[0]) = (controlPoints[0].worldPosition, controlPoints[0].width);
        (points[^1], widths[^1]) = (controlPoints[^1].worldPosition, controlPoints[^1].width);
        for (var bend = 1; bend < controlPoints.Count - 1; bend++)
        {
            var (before, current, after) = (controlPoints[bend - 1], controlPoints[bend], controlPoints[bend + 1]);
            var (from, fromWidth) = bend == 1 ? (before.worldPosition, before.width)
                : ((before.worldPosition + current.worldPosition) / 2, (before.width + current.width) / 2);
            var (to, toWidth) = bend == controlPoints.Count - 2 ? (after.worldPosition, after.width)
                : ((current.worldPosition + after.worldPosition) / 2, (current.width + after.width) / 2);
            var control = current.worldPosition + (current.worldPosition - (from + to) / 2) * BendStretch;
            for (var i = 0; i < PointsPerBend; i++)
            {
                var t = (float)i / (PointsPerBend - 1);
                var (a, b, c) = ((1 - t) * (1 - t), 2 * t * (1 - t), t * t);
                var index = (bend - 1) * (PointsPerBend - 1) + i;
                points[index] = from * a + control * b + to * c;
                widths[index] = fromWidth * a + current.width * b + toWidth * c;
            }
        }
    }

    private void AddTip(MeshBatches meshes, Transform holder)
    {
        var half = tipSize / 2;
        var radius = MathF.Min(half.x, MathF.Min(half.y, half.z));
        var tip = CreateInstance(holder.worldMatrix * Matrix4x4.Translate(tipOffset));
        tip.shape = new(half.x - radius, half.y - radius, half.z - radius, radius);
        tip.color = Tint(tipColor);
        meshes.Add(ShapeMeshes.GetMesh(ShapeKind.Capsule, radius * meshes.pixelsPerUnit), this, tip);
    }
}

/// <summary>An end of a hose, or a point toward which it bends.</summary>
[Serializable]
public sealed class HoseControlPoint
{
    /// <summary>The object that the point moves with; null for a fixed point in the world.</summary>
    public Transform? at { get; set; }

    /// <summary>In the object's own space.</summary>
    public Vector3 offset { get; set; }

    public float width { get; set; } = 0.2f;

    internal Vector3 worldPosition => at == null ? offset : at.worldMatrix.MultiplyPoint3x4(offset);
}
