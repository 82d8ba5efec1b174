namespace Server;

/// <summary>Chooses colors so that all fighters are easy to tell apart.</summary>
public static class FighterColors
{
    /// <summary>For each color the ones that look similar: yellow looks like green and orange, red like orange and violet, violet like blue.</summary>
    private static readonly int[][] s_similarColors = [[], [3, 6], [], [1], [6, 7], [7], [1, 4], [4, 5]];

    /// <summary>All colors. If several free ones have equally few similar colors in use, the first of them is chosen.</summary>
    private static readonly int[] s_distinctColorsFirst = [2, 4, 5, 3, 1, 6, 7];

    /// <summary>Colors for this many bots, beside players with these favorite colors.</summary>
    public static byte[] ChooseForBots(IEnumerable<int> playerColors, int bots)
    {
        List<int> used = [];
        foreach (var favorite in playerColors)
        {
            // As in the match.
            var color = s_distinctColorsFirst.Contains(favorite) ? favorite : 1;
            used.Add(used.Contains(color) ? FindFree(used, s_distinctColorsFirst) : color);
        }
        for (var i = 0; i < bots; i++)
        {
            used.Add(FindFree(used, s_distinctColorsFirst));
        }
        return [.. used.TakeLast(bots).Select(static color => (byte)color)];
    }

    /// <summary>The free color with the fewest similar ones in use; if all are taken, the first that is allowed.</summary>
    public static int FindFree(IReadOnlyCollection<int> used, IReadOnlyCollection<int> allowed) =>
        s_distinctColorsFirst.Intersect(allowed).Except(used).DefaultIfEmpty(allowed.First()).MinBy(color => s_similarColors[color].Count(used.Contains));
}
