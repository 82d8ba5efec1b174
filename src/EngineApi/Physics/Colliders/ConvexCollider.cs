using Jitter2.Collision.Shapes;

namespace EngineApi;

/// <summary>The convex hull of a set of points.</summary>
public sealed class ConvexCollider : Collider
{
    private Vector3[] _points = [];
    private Vector3[]? _rejectedPoints;

    /// <summary>At least four points that aren't in one plane; otherwise there is no shape. To change points, assign a new array.</summary>
    public Vector3[] points
    {
        get => _points;
        set => Set(ref _points, value ?? []);
    }

    private protected override void CreateShapes(Vector3 scale, Vector3 position, Quaternion rotation, List<RigidBodyShape> into)
    {
        if (_points.Length < 4 || ReferenceEquals(_points, _rejectedPoints) || !Array.TrueForAll(_points, FiniteCheck.IsFinite))
        {
            return;
        }
        try
        {
            var shape = new PointCloudShape(_points.Select(point => Vector3.Scale(point, scale).ToJitter()));
            into.Add(new PlacedShape(this, shape, position, rotation));
        }
        catch (InvalidOperationException)
        {
            _rejectedPoints = _points;
            Debug.LogError("Physics: convex collider ignored, because all its points lie in one plane.", this);
        }
    }
}
