namespace Client.Match;

/// <summary>Picks random levels, popular ones more often.</summary>
public static class RandomLevelList
{
    /// <summary>The first level that can be picked: those before it aren't suitable for a fight.</summary>
    private const int FirstLevel = 3;

    /// <summary>The weight of each level.</summary>
    private static readonly int[] s_weights =
    [
        20, 30, 50, 200, 150, 300, 500, 200, 150, 200, 300, 200, 500, 300, 100, 500, 200, 100, 200, 150, 200, 300, 150, 200, 300, 100, 200, 100,
        100, 200, 100, 200, 200, 200, 100, 200, 200, 200, 100, 200, 300, 200, 200, 200, 200, 200, 100, 100, 500, 200, 300, 200, 100, 200, 500,
        200, 100, 200, 100, 500, 200, 200, 300, 300, 200, 200, 300, 300, 200, 200, 500, 300, 500, 300, 300, 300, 500, 300, 500, 200, 300, 500,
        500, 500, 200, 300, 200, 200, 500, 300, 200, 200,
    ];

    /// <summary>The sum of the weights from <see cref="FirstLevel"/> on; 0 until <see cref="Init"/> is called.</summary>
    public static int total { get; private set; }

    /// <param name="levels">How many levels the game has; 0 if unknown.</param>
    public static void Init(int levels)
    {
        total = s_weights.Skip(FirstLevel).Sum();
        if (levels != 0 && levels != s_weights.Length)
        {
            Debug.LogError($"There are {levels} levels, but weights for {s_weights.Length}.");
        }
    }

    /// <summary>The number of a random level; always <see cref="FirstLevel"/> until <see cref="Init"/> is called.</summary>
    public static int GenRandom()
    {
        var remaining = Random.Range(0, total);
        for (var level = FirstLevel; level < s_weights.Length; level++)
        {
            remaining -= s_weights[level];
            if (remaining < 0)
            {
                return level;
            }
        }
        return 0;
    }
}
