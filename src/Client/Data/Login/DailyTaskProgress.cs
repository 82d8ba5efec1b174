namespace Client.Data;

/// <summary>What the local player has done in one match, for the day's tasks. Scripts may also set the values themselves.</summary>
public sealed class DailyTaskProgress
{
    private const int TripleKill = 3;

    public bool MeleeKill { get; set; }

    /// <summary>Three kills in a row.</summary>
    public bool MeleeTripleKill { get; set; }

    public bool TeamKill { get; set; }

    public bool TeamTripleKill { get; set; }

    /// <summary>Three times two kills in a row.</summary>
    public bool TeamDoubleKills { get; set; }

    public bool TeamWin { get; set; }

    public bool TeamLoss { get; set; }

    public bool TeamWinWithFriend { get; set; }

    /// <summary>How many emotes the player has used.</summary>
    public int EmoteCount { get; private set; }

    public void RecordEmote() => EmoteCount++;

    /// <param name="doubles">How often there were two kills in a row.</param>
    public void RecordKill(bool inTeams, int killsInARow, int doubles)
    {
        if (inTeams)
        {
            TeamKill = true;
            TeamTripleKill |= killsInARow >= TripleKill;
            TeamDoubleKills |= doubles >= TripleKill;
        }
        else
        {
            MeleeKill = true;
            MeleeTripleKill |= killsInARow >= TripleKill;
        }
    }

    public void RecordTeamResult(bool hasWon, bool withFriend) => (TeamWin, TeamLoss, TeamWinWithFriend) = (hasWon, !hasWon, hasWon && withFriend);
}
