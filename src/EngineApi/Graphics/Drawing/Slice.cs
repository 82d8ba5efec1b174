namespace EngineApi;

/// <summary>A stretch along the view with things in it, and nothing for a long way before and behind.</summary>
internal readonly record struct Slice(float Near, float Far)
{
    public bool Holds(in Sighting item) => item.Near >= Near && item.Far <= Far;

    public bool Holds(Slice part) => part.Near >= Near && part.Far <= Far;

    /// <summary>A ball around all that the camera sees of it; far off things get no shadows.</summary>
    public (Vector3 Center, float Radius) Ball(in CameraView view)
    {
        const float Farthest = 80;
        var depth = Math.Min(Far - Near, Farthest);
        var half = view.HalfSize(Near + depth);
        // Rounded up, so that the size doesn't change with every step of something at the edge.
        var radius = MathF.Ceiling(new Vector3(half.x, half.y, depth / 2).magnitude / 2) * 2;
        return (view.Position + view.Forward * (Near + depth / 2), radius);
    }
}
