namespace Client.Match;

/// <summary>How somebody stands at the end of a match; the scripts show it.</summary>
public sealed class Standing
{
    /// <summary>From 1 on; those who share the victory share the first.</summary>
    public int place { get; init; }
    public string uuid { get; init; } = "";
    public string name { get; init; } = "";

    /// <summary>What decides the match: points, or the hearts that are left.</summary>
    public int score { get; init; }
    public int kills { get; init; }

    /// <summary>In fights for points, what they are for: levels won, knock-outs, and the rest, as for bosses and the crowned. Their sum is the score.</summary>
    public int crownPoints { get; init; }
    public int killPoints { get; init; }
    public int otherPoints => score - crownPoints - killPoints;
    public Color color { get; init; }
    public bool isSelf { get; init; }

    /// <summary>The best of all, or one of the best team. Nobody is in a tie.</summary>
    public bool hasWon { get; init; }

    /// <summary>What the match has brought the player; 0 where nothing is counted.</summary>
    public int coins { get; init; }
    public int experience { get; init; }
    public int season { get; init; }
}
