namespace Server;

/// <summary>Gives bots colours by which everybody is told apart at a glance.</summary>
public static class BotColors
{
    /// <summary>By the number of a colour, those that look like it: yellow like green and orange, red like orange and violet, violet like blue.</summary>
    private static readonly int[][] s_alike = [[], [3, 6], [], [1], [6, 7], [7], [1, 4], [4, 5]];

    /// <summary>Colours that are unlike most others come first.</summary>
    private static readonly int[] s_order = [2, 4, 5, 3, 1, 6, 7];

    /// <summary>For so many bots in a match with people who like these colours, in the order of their seats.</summary>
    public static byte[] Beside(IEnumerable<int> people, int bots)
    {
        List<int> worn = [];
        foreach (var liked in people)
        {
            // As in the match: of two who like the same, the second wears the next that is free.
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
