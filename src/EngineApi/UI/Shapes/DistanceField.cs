namespace EngineApi.UI;

/// <summary>
/// Signed distances to the edges of simple shapes, negative inside, and blending of layers into a pixel. Lengths are canvas units, points
/// are relative to the center, y up.
/// </summary>
internal static class DistanceField
{
    public static float Box(Vector2 point, Vector2 half, float radius)
    {
        var x = MathF.Abs(point.x) - half.x + radius;
        var y = MathF.Abs(point.y) - half.y + radius;
        return new Vector2(Math.Max(x, 0), Math.Max(y, 0)).magnitude + Math.Min(Math.Max(x, y), 0) - radius;
    }

    public static float Circle(Vector2 point, float radius) => point.magnitude - radius;

    /// <summary>A five-pointed star with one tip at the top; the radius is that of the tips.</summary>
    public static float Star(Vector2 point, float radius)
    {
        // The star consists of ten equal wedges, mirrored in turn: one edge is enough, from the upper tip to the notch beside it.
        const float wedge = MathF.PI / 5;
        var angle = MathF.Abs(MathF.IEEERemainder(MathF.Atan2(point.x, point.y), 2 * wedge));
        var mirrored = point.magnitude * new Vector2(MathF.Sin(angle), MathF.Cos(angle));
        var (tip, notch) = (new Vector2(0, radius), radius * 0.5f * new Vector2(MathF.Sin(wedge), MathF.Cos(wedge)));
        var isInside = (notch - tip).x * (mirrored - tip).y - (notch - tip).y * (mirrored - tip).x < 0;
        return Stroke(mirrored, tip, notch, 0) * (isInside ? -1 : 1);
    }

    /// <summary>A line with round ends.</summary>
    public static float Stroke(Vector2 point, Vector2 from, Vector2 to, float width)
    {
        var along = Mathf.Clamp01(Vector2.Dot(point - from, to - from) / (to - from).sqrMagnitude);
        return (point - from - (to - from) * along).magnitude - width / 2;
    }

    /// <summary>The fraction of a pixel that lies inside; edges are as wide as the softness.</summary>
    public static float GetCoverage(float distance, float softness = 1f / ShapeSprites.PixelsPerUnit) => Mathf.Clamp01(0.5f - distance / softness);

    public static Color Blend(Color below, Color above, float coverage)
    {
        var alpha = coverage + below.a * (1 - coverage);
        if (alpha <= 0)
        {
            return new Color(above.r, above.g, above.b, 0);
        }
        var mixed = Color.Lerp(below, above, coverage / alpha);
        return new Color(mixed.r, mixed.g, mixed.b, alpha);
    }
}
