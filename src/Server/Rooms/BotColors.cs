namespace Server;

/// <summary>Chooses colours for bots so that all fighters are easy to tell apart.</summary>
public static class BotColors
{
    /// <summary>For each colour the ones that look similar: yellow and green or orange, red and orange or violet, violet and blue.</summary>
    private static readonly int[][] s_alike = [[], [3, 6], [], [1], [6, 7], [7], [1, 4], [4, 5]];

    /// <summary>Colours that are unlike most others come first.</summary>
    private static readonly int[] s_order = [2, 4, 5, 3, 1, 6, 7];

    /// <summary>Colours for this many bots, in the order of their seats, beside players with these favourite colours.</summary>
    public static byte[] Beside(IEnumerable<int> people, int bots)
    {
        List<int> worn = [];
        foreach (var liked in people)
        {
            // As in the match: if two players like the same colour, the second gets the next free one.
            var color = s_order.Contains(liked) ? liked : 1;
            while (worn.Contains(color))
            {
                color = color % s_order.Length + 1;
            }
            worn.Add(color);
        }
        for (var i = 0; i < bots; i++)
        {
            worn.Add(s_order.Except(worn).MinBy(color => s_alike[color].Count(worn.Contains)));
        }
        return [.. worn.TakeLast(bots).Select(static color => (byte)color)];
    }
}
