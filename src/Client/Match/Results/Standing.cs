namespace Client.Match;

/// <summary>A player's result at the end of a match, for the scripts to show.</summary>
public sealed class Standing
{
    /// <summary>The rank, from 1 on; all winners have rank 1.</summary>
    public int place { get; init; }
    public string uuid { get; init; } = "";
    public string name { get; init; } = "";

    /// <summary>The points that decide the match, or the remaining hearts.</summary>
    public int score { get; init; }
    public int kills { get; init; }

    /// <summary>
    /// In fights for points, the parts of the score: points for won levels, for kills, and others, such as those for bosses and crowned fighters.
    /// </summary>
    public int crownPoints { get; init; }
    public int killPoints { get; init; }
    public int otherPoints => score - crownPoints - killPoints;
    public Color color { get; init; }
    public bool isSelf { get; init; }

    /// <summary>True for the winner, or both members of the winning team. In a tie nobody has won.</summary>
    public bool hasWon { get; init; }

    /// <summary>The player's rewards; 0 in modes without any.</summary>
    public int coins { get; init; }
    public int experience { get; init; }
    public int season { get; init; }
}
