namespace Client.Match;

/// <summary>A player's result at the end of a match, which the scripts show.</summary>
public sealed class Standing
{
    /// <summary>From 1 on; those who share the victory share the first.</summary>
    public int place { get; init; }
    public string uuid { get; init; } = "";
    public string name { get; init; } = "";

    /// <summary>What decides the match: points, or the hearts that are left.</summary>
    public int score { get; init; }
    public int kills { get; init; }

    /// <summary>
    /// In fights for points, what the score consists of: points for won levels, for kills, and others, such as those for bosses and crowned fighters.
    /// </summary>
    public int crownPoints { get; init; }
    public int killPoints { get; init; }
    public int otherPoints => score - crownPoints - killPoints;
    public Color color { get; init; }
    public bool isSelf { get; init; }

    /// <summary>True for the winner, or both members of the winning team. In a tie nobody has won.</summary>
    public bool hasWon { get; init; }

    /// <summary>What the match has brought the player; 0 where nothing is counted.</summary>
    public int coins { get; init; }
    public int experience { get; init; }
    public int season { get; init; }
}
