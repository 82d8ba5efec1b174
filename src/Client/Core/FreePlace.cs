namespace Client.Core;

/// <summary>Moves rectangles off each other.</summary>
public static class FreePlace
{
    /// <summary>Out of one another's way again and again: in a corner between several it gives up.</summary>
    private const int MostMoves = 8;

    /// <summary>What touches another one doesn't cover it.</summary>
    private const float Touch = 0.01f;

    /// <summary>The area, moved as little as it takes to be within the whole and clear of what is taken. Where there is no room, it covers something.</summary>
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

    /// <summary>For what is written above a body: moved up past all that is taken, or below the feet. Null where that leads out of the whole.</summary>
    /// <param name="spare">So much more room than it takes has to be free above and beside it.</param>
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
