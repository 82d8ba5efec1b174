namespace EngineApi;

/// <summary>A range of distances along the view with objects in it, and with long empty ranges in front of it and behind it.</summary>
internal readonly record struct DepthRange(float Near, float Far)
{
    public bool Contains(in RenderItem item) => item.Near >= Near && item.Far <= Far;

    public bool Contains(DepthRange part) => part.Near >= Near && part.Far <= Far;

    /// <summary>The sphere that the shadow map covers: around the visible part of the range, up to a limited depth.</summary>
    public (Vector3 Center, float Radius) GetBoundingSphere(in CameraView view)
    {
        const float MaxDepth = 80;
        var depth = Math.Min(Far - Near, MaxDepth);
        var half = view.GetHalfSize(Near + depth);
        // Rounded up, so that the size doesn't change with every movement of an object at the edge.
        var radius = MathF.Ceiling(new Vector3(half.x, half.y, depth / 2).magnitude / 2) * 2;
        return (view.Position + view.Forward * (Near + depth / 2), radius);
    }
}
