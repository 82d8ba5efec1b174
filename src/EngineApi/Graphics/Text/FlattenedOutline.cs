using SkiaSharp;

namespace EngineApi;

/// <summary>
/// Converts the contours of a glyph to straight lines: with curves, an outline wider than a tight bend would have holes. Corners stay where they are.
/// </summary>
internal static class FlattenedOutline
{
    public static SKPath Flatten(SKPath path)
    {
        using var pieces = new SKPathBuilder();
        using var parts = path.CreateRawIterator();
        var points = new SKPoint[4];
        for (var kind = parts.Next(points); kind != SKPathVerb.Done; kind = parts.Next(points))
        {
            switch (kind)
            {
                case SKPathVerb.Move:
                    pieces.MoveTo(points[0]);
                    break;
                case SKPathVerb.Close:
                    pieces.Close();
                    break;
                default:
                    Add(pieces, points.AsSpan(0, kind switch { SKPathVerb.Line => 2, SKPathVerb.Cubic => 4, _ => 3 }));
                    break;
            }
        }
        return pieces.Detach();
    }

    /// <summary>Adds enough lines to differ from the curve by a small fraction of a pixel only.</summary>
    private static void Add(SKPathBuilder pieces, ReadOnlySpan<SKPoint> curve)
    {
        var length = 0f;
        for (var i = 1; i < curve.Length; i++)
        {
            length += SKPoint.Distance(curve[i - 1], curve[i]);
        }
        var count = curve.Length == 2 ? 1 : MathF.Ceiling(MathF.Sqrt(length));
        for (var i = 1; i <= count; i++)
        {
            pieces.LineTo(GetPoint(curve, i / count));
        }
    }

    private static SKPoint GetPoint(ReadOnlySpan<SKPoint> curve, float part)
    {
        if (curve.Length == 1)
        {
            return curve[0];
        }
        var (from, to) = (GetPoint(curve[..^1], part), GetPoint(curve[1..], part));
        return new SKPoint(from.X + (to.X - from.X) * part, from.Y + (to.Y - from.Y) * part);
    }
}
