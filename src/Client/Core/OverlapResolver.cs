namespace Client.Core;

/// <summary>Moves rectangles so that they don't overlap.</summary>
public static class OverlapResolver
{
    /// <summary>Each move may lead onto another rectangle. In a corner between several of them there may be no free position.</summary>
    private const int MaxMoves = 8;

    /// <summary>Rectangles that only touch don't overlap.</summary>
    private const float Tolerance = 0.01f;

    /// <summary>The area, moved a little to lie within the bounds and off the taken rectangles. In a narrow place it may still overlap one.</summary>
    public static Rect Resolve(Rect area, Rect bounds, IReadOnlyList<Rect> taken)
    {
        area = MoveInside(area, bounds);
        for (var moves = 0; moves < MaxMoves; moves++)
        {
            var at = IndexOfOverlapping(area, taken);
            if (at < 0)
            {
                return area;
            }
            area = MoveBeside(area, bounds, taken[at]);
        }
        return area;
    }

    /// <summary>The nearest free positions for a text above and below a figure's body; null where the text would leave the bounds.</summary>
    /// <param name="margin">The free space that the text needs on its left and right, and at the end that is away from the body.</param>
    public static (Rect? Above, Rect? Below) FindAboveAndBelow(Rect area, Rect bounds, Rect body, List<Rect> taken, float margin)
    {
        taken.Add(body);
        var above = new Rect(area.x - margin, area.y, area.width + 2 * margin, area.height + margin);
        var below = above with { y = Math.Min(above.y, body.yMin - above.height) };
        for (var at = IndexOfOverlapping(above, taken); at >= 0; at = IndexOfOverlapping(above, taken))
        {
            above.y = taken[at].yMax;
        }
        for (var at = IndexOfOverlapping(below, taken); at >= 0; at = IndexOfOverlapping(below, taken))
        {
            below.y = taken[at].yMin - below.height;
        }
        taken.RemoveAt(taken.Count - 1);
        return (above.yMax <= bounds.yMax ? area with { y = above.y } : null, below.y >= bounds.yMin ? area with { y = below.y + margin } : null);
    }

    /// <summary>The area, moved as little as possible to lie within the bounds.</summary>
    public static Rect MoveInside(Rect area, Rect bounds) => Offset(area, new Vector2(
        Math.Max(0, bounds.xMin - area.xMin) - Math.Max(0, area.xMax - bounds.xMax),
        Math.Max(0, bounds.yMin - area.yMin) - Math.Max(0, area.yMax - bounds.yMax)));

    private static int IndexOfOverlapping(Rect area, IReadOnlyList<Rect> taken)
    {
        for (var i = 0; i < taken.Count; i++)
        {
            if (Math.Min(area.xMax, taken[i].xMax) - Math.Max(area.xMin, taken[i].xMin) > Tolerance
                && Math.Min(area.yMax, taken[i].yMax) - Math.Max(area.yMin, taken[i].yMin) > Tolerance)
            {
                return i;
            }
        }
        return -1;
    }

    private static Rect MoveBeside(Rect area, Rect bounds, Rect taken)
    {
        ReadOnlySpan<Vector2> offsets =
        [
            new(taken.xMin - area.xMax, 0), new(taken.xMax - area.xMin, 0), new(0, taken.yMin - area.yMax), new(0, taken.yMax - area.yMin),
        ];
        var best = area;
        var shortest = float.PositiveInfinity;
        foreach (var offset in offsets)
        {
            var moved = Offset(area, offset);
            if (offset.magnitude < shortest && MoveInside(moved, bounds).center == moved.center)
            {
                (best, shortest) = (moved, offset.magnitude);
            }
        }
        return best;
    }

    private static Rect Offset(Rect area, Vector2 offset) => new(area.x + offset.x, area.y + offset.y, area.width, area.height);
}
