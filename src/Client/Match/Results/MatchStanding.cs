namespace Client.Match;

/// <summary>A player's result at the end of a match, for the scripts to show.</summary>
public sealed class MatchStanding
{
    /// <summary>The rank, from 1 on; all winners have rank 1.</summary>
    public int place { get; init; }
    public string uuid { get; init; } = "";
    public string name { get; init; } = "";

    /// <summary>The player's own points, or the remaining hearts.</summary>
    public int score { get; init; }
    public int kills { get; init; }

    /// <summary>The part of the score for won levels. This and the next two only mean something in fights for points.</summary>
    public int crownPoints { get; init; }
    public int killPoints { get; init; }
    /// <summary>Such as those for bosses, and for killing fighters with a crown.</summary>
    public int otherPoints => score - crownPoints - killPoints;
    public Color color { get; init; }
    public bool isSelf { get; init; }

    /// <summary>True for the winner, or both members of the winning team. In a tie nobody has won.</summary>
    public bool hasWon { get; init; }

    /// <summary>The player's rewards; 0 in modes without any.</summary>
    public int coins { get; init; }
    public int experience { get; init; }
    /// <summary>The change in season points.</summary>
    public int season { get; init; }
}
