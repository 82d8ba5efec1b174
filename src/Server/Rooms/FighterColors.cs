namespace Server;

/// <summary>Chooses colors so that all fighters are easy to tell apart.</summary>
public static class FighterColors
{
    /// <summary>For each color the ones that look similar: yellow looks like green and orange, red like orange and violet, violet like blue.</summary>
    private static readonly int[][] s_similarColors = [[], [3, 6], [], [1], [6, 7], [7], [1, 4], [4, 5]];

    /// <summary>All colors in the order in which bots get them, if several free ones have equally few similar colors in use.</summary>
    private static readonly int[] s_distinctColorsFirst = [2, 4, 5, 3, 1, 6, 7];

    public static IReadOnlyList<int> All { get; } = [.. s_distinctColorsFirst.Order()];

    /// <summary>Colors for this many bots, beside players with these favorite colors.</summary>
    public static byte[] ChooseForBots(IEnumerable<int> playerColors, int bots)
    {
        List<int> used = [];
        foreach (var favorite in playerColors)
        {
            used.Add(ChooseForPlayer(favorite, used, All));
        }
        for (var i = 0; i < bots; i++)
        {
            used.Add(FindFree(used, s_distinctColorsFirst));
        }
        return [.. used.TakeLast(bots).Select(static color => (byte)color)];
    }

    /// <summary>
    /// The favorite color or, if it is taken, the next free one that looks like none in use. Each client chooses by itself, and versions before 1.144 simply
    /// take the next free one: for the second player with a favorite that is the same color.
    /// </summary>
    public static int ChooseForPlayer(int favorite, IReadOnlyCollection<int> used, IReadOnlyList<int> allowed)
    {
        favorite = allowed.Contains(favorite) ? favorite : allowed[0];
        return used.Contains(favorite)
            ? FindFree(used, [.. allowed.SkipWhile(color => color != favorite), .. allowed.TakeWhile(color => color != favorite)])
            : favorite;
    }

    /// <summary>The free color with the fewest similar ones in use, or the first of these; if all are taken, the first color.</summary>
    private static int FindFree(IReadOnlyCollection<int> used, IReadOnlyList<int> colors) =>
        colors.Except(used).DefaultIfEmpty(colors[0]).MinBy(color => s_similarColors[color].Count(used.Contains));
}
