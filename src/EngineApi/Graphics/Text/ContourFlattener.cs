using SkiaSharp;

namespace EngineApi;

/// <summary>
/// Converts the contours of a glyph to straight lines, along which its outline is drawn: along curves, a thick outline would have holes in tight bends.
/// Corners stay where they are.
/// </summary>
internal static class ContourFlattener
{
    public static SKPath Flatten(SKPath path)
    {
        using var lines = new SKPathBuilder();
        using var segments = path.CreateRawIterator();
        var points = new SKPoint[4];
        for (var kind = segments.Next(points); kind != SKPathVerb.Done; kind = segments.Next(points))
        {
            switch (kind)
            {
                case SKPathVerb.Move:
                    lines.MoveTo(points[0]);
                    break;
                case SKPathVerb.Close:
                    lines.Close();
                    break;
                default:
                    Add(lines, points.AsSpan(0, kind switch { SKPathVerb.Line => 2, SKPathVerb.Cubic => 4, _ => 3 }));
                    break;
            }
        }
        return lines.Detach();
    }

    /// <summary>Adds enough lines to differ from the curve by a small fraction of a pixel only.</summary>
    private static void Add(SKPathBuilder lines, ReadOnlySpan<SKPoint> curve)
    {
        var length = 0f;
        for (var i = 1; i < curve.Length; i++)
        {
            length += SKPoint.Distance(curve[i - 1], curve[i]);
        }
        var count = curve.Length == 2 ? 1 : MathF.Ceiling(MathF.Sqrt(length));
        for (var i = 1; i <= count; i++)
        {
            lines.LineTo(GetPoint(curve, i / count));
        }
    }

    private static SKPoint GetPoint(ReadOnlySpan<SKPoint> curve, float fraction)
    {
        if (curve.Length == 1)
        {
            return curve[0];
        }
        var (from, to) = (GetPoint(curve[..^1], fraction), GetPoint(curve[1..], fraction));
        return new SKPoint(from.X + (to.X - from.X) * fraction, from.Y + (to.Y - from.Y) * fraction);
    }
}
