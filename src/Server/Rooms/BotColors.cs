namespace Server;

/// <summary>Chooses colors for bots so that all fighters are easy to tell apart.</summary>
public static class BotColors
{
    /// <summary>For each color the ones that look similar: yellow looks like green and orange, red like orange and violet, violet like blue.</summary>
    private static readonly int[][] s_similarColors = [[], [3, 6], [], [1], [6, 7], [7], [1, 4], [4, 5]];

    /// <summary>All colors. If several free ones have equally few similar colors in use, the first of them is chosen.</summary>
    private static readonly int[] s_distinctColorsFirst = [2, 4, 5, 3, 1, 6, 7];

    /// <summary>Colors for this many bots, beside players with these favorite colors.</summary>
    public static byte[] Choose(IEnumerable<int> playerColors, int bots)
    {
        List<int> used = [];
        foreach (var favorite in playerColors)
        {
            // As in the match: if two players like the same color, the second gets the next free one.
            var color = s_distinctColorsFirst.Contains(favorite) ? favorite : 1;
            while (used.Contains(color))
            {
                color = color % s_distinctColorsFirst.Length + 1;
            }
            used.Add(color);
        }
        for (var i = 0; i < bots; i++)
        {
            used.Add(s_distinctColorsFirst.Except(used).MinBy(color => s_similarColors[color].Count(used.Contains)));
        }
        return [.. used.TakeLast(bots).Select(static color => (byte)color)];
    }
}
