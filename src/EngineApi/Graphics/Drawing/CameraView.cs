namespace EngineApi;

/// <summary>The position of a camera and what it can see at this moment.</summary>
internal readonly struct CameraView
{
    /// <summary>Objects just outside the view may still cast shadows into it.</summary>
    private const float ShadowMargin = 1.5f;

    private readonly Vector3 _right;
    private readonly Vector3 _up;
    private readonly Vector2 _halfSizePerUnit;
    private readonly Vector2 _halfSizeAtEye;

    public CameraView(Camera camera)
    {
        Camera = camera;
        Position = camera.eye;
        var rotation = camera.transform.rotation;
        (_right, _up, Forward) = (rotation * Vector3.right, rotation * Vector3.up, rotation * Vector3.forward);
        // Without perspective, this is the extent at any distance; with perspective, what each unit of distance adds to it.
        var extent = camera.GetHalfSize(1);
        (_halfSizeAtEye, _halfSizePerUnit) = camera.orthographic ? (extent, Vector2.zero) : (Vector2.zero, extent);
        PixelHeight = camera.pixelHeight;
    }

    public Camera Camera { get; }

    public Vector3 Position { get; }

    public Vector3 Forward { get; }

    public Vector3 Right => _right;

    public Vector3 Up => _up;

    public int PixelHeight { get; }

    public float GetDepth(Vector3 point) => Vector3.Dot(point - Position, Forward);

    /// <summary>Half the size of the view at this distance.</summary>
    public Vector2 GetHalfSize(float depth) => _halfSizeAtEye + _halfSizePerUnit * depth;

    public float GetPixelsPerUnit(float depth) => PixelHeight / (2 * MathF.Max(GetHalfSize(depth).y, 1e-4f));

    /// <summary>Whether an object may be visible, and its nearest and farthest distance along the view.</summary>
    public bool IsVisible(Renderer renderer, out (float Near, float Far) depth)
    {
        depth = default;
        // Cameras of the user interface show no layer of the map, so they needn't find out where its thousands of pieces are.
        return (Camera.cullingMask >> renderer.gameObject.layer & 1) != 0 && IsVisible(renderer.bounds, out depth);
    }

    /// <summary>Whether a box may be visible, and its nearest and farthest distance along the view.</summary>
    public bool IsVisible(in Bounds bounds, out (float Near, float Far) depth)
    {
        var center = bounds.center - Position;
        var middle = Vector3.Dot(center, Forward);
        var depthExtent = GetExtentAlong(bounds.extents, Forward);
        depth = (middle - depthExtent, middle + depthExtent);
        if (depth.Far < Camera.nearClipPlane || depth.Near > Camera.farClipPlane)
        {
            return false;
        }
        var half = GetHalfSize(depth.Far);
        return MathF.Abs(Vector3.Dot(center, _right)) - GetExtentAlong(bounds.extents, _right) < half.x + ShadowMargin
            && MathF.Abs(Vector3.Dot(center, _up)) - GetExtentAlong(bounds.extents, _up) < half.y + ShadowMargin;
    }

    /// <summary>The rectangle in which a box may be visible, in pixels; it may reach beyond the view.</summary>
    public Rect GetScreenRect(in Bounds bounds, (float Near, float Far) depth)
    {
        var center = bounds.center - Position;
        var (x, y) = (Vector3.Dot(center, _right), Vector3.Dot(center, _up));
        var (width, height) = (GetExtentAlong(bounds.extents, _right), GetExtentAlong(bounds.extents, _up));
        var (near, far) = (GetHalfSize(MathF.Max(depth.Near, Camera.nearClipPlane)), GetHalfSize(MathF.Max(depth.Far, Camera.nearClipPlane)));
        var area = Camera.pixelRect;
        // With perspective, the far sides of the box are closer to the center.
        return Rect.MinMaxRect(
            area.center.x + area.width / 2 * MathF.Min((x - width) / near.x, (x - width) / far.x),
            area.center.y + area.height / 2 * MathF.Min((y - height) / near.y, (y - height) / far.y),
            area.center.x + area.width / 2 * MathF.Max((x + width) / near.x, (x + width) / far.x),
            area.center.y + area.height / 2 * MathF.Max((y + height) / near.y, (y + height) / far.y));
    }

    /// <summary>
    /// The matrix from world to clip space, for objects between two distances. Without perspective, the camera is moved up to the nearer one, so that large
    /// distances cost no precision.
    /// </summary>
    public Matrix4x4 GetClipMatrix(float near, float far)
    {
        if (!Camera.orthographic)
        {
            near = MathF.Max(near, Camera.nearClipPlane);
            return Camera.GetProjectionMatrix(near, MathF.Max(far, near + 0.1f)) * Camera.GetViewMatrix(Position);
        }
        return Camera.GetProjectionMatrix(0, far - near) * Camera.GetViewMatrix(Position + Forward * near);
    }

    private static float GetExtentAlong(Vector3 extents, Vector3 axis) =>
        MathF.Abs(extents.x * axis.x) + MathF.Abs(extents.y * axis.y) + MathF.Abs(extents.z * axis.z);
}
