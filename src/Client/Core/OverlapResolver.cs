namespace Client.Core;

/// <summary>Moves rectangles so that they don't overlap.</summary>
public static class OverlapResolver
{
    /// <summary>Each move may lead onto another rectangle. Between several in a corner it gives up after so many.</summary>
    private const int MostMoves = 8;

    /// <summary>Rectangles that only touch don't overlap.</summary>
    private const float Touch = 0.01f;

    /// <summary>The area, moved as little as it takes to be within the whole and off the taken ones. Without enough room it overlaps one.</summary>
    public static Rect For(Rect area, Rect whole, IReadOnlyList<Rect> taken)
    {
        area = Inside(area, whole);
        for (var moves = 0; moves < MostMoves; moves++)
        {
            var at = IndexOfCovered(area, taken);
            if (at < 0)
            {
                return area;
            }
            area = Beside(area, whole, taken[at]);
        }
        return area;
    }

    /// <summary>Two positions for a text: above a body and all that is taken there, and below its feet. Null where it would leave the whole.</summary>
    /// <param name="spare">The margin that has to be free above and beside it.</param>
    public static (Rect? Above, Rect? Below) AboveAndBelow(Rect area, Rect whole, Rect body, List<Rect> taken, float spare)
    {
        taken.Add(body);
        var above = new Rect(area.x - spare, area.y, area.width + 2 * spare, area.height + spare);
        var below = above with { y = Math.Min(above.y, body.yMin - above.height) };
        for (var at = IndexOfCovered(above, taken); at >= 0; at = IndexOfCovered(above, taken))
        {
            above.y = taken[at].yMax;
        }
        for (var at = IndexOfCovered(below, taken); at >= 0; at = IndexOfCovered(below, taken))
        {
            below.y = taken[at].yMin - below.height;
        }
        taken.RemoveAt(taken.Count - 1);
        return (above.yMax <= whole.yMax ? area with { y = above.y } : null, below.y >= whole.yMin ? area with { y = below.y + spare } : null);
    }

    /// <summary>The area, moved as little as it takes to be within the whole.</summary>
    public static Rect Inside(Rect area, Rect whole) => Moved(area, new Vector2(
        Math.Max(0, whole.xMin - area.xMin) - Math.Max(0, area.xMax - whole.xMax),
        Math.Max(0, whole.yMin - area.yMin) - Math.Max(0, area.yMax - whole.yMax)));

    private static int IndexOfCovered(Rect area, IReadOnlyList<Rect> taken)
    {
        for (var i = 0; i < taken.Count; i++)
        {
            if (Math.Min(area.xMax, taken[i].xMax) - Math.Max(area.xMin, taken[i].xMin) > Touch
                && Math.Min(area.yMax, taken[i].yMax) - Math.Max(area.yMin, taken[i].yMin) > Touch)
            {
                return i;
            }
        }
        return -1;
    }

    private static Rect Beside(Rect area, Rect whole, Rect taken)
    {
        ReadOnlySpan<Vector2> ways =
        [
            new(taken.xMin - area.xMax, 0), new(taken.xMax - area.xMin, 0), new(0, taken.yMin - area.yMax), new(0, taken.yMax - area.yMin),
        ];
        var best = area;
        var shortest = float.PositiveInfinity;
        foreach (var way in ways)
        {
            var there = Moved(area, way);
            if (way.magnitude < shortest && Inside(there, whole).center == there.center)
            {
                (best, shortest) = (there, way.magnitude);
            }
        }
        return best;
    }

    private static Rect Moved(Rect area, Vector2 way) => new(area.x + way.x, area.y + way.y, area.width, area.height);
}
