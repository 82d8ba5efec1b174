namespace Client.Data;

/// <summary>What the local player has done in one match, for the day's tasks. Scripts may also set everything but the number of emotes.</summary>
public sealed class DailyTaskProgress
{
    private const int TripleKill = 3;
    private const int RequiredMultiKills = 3;

    public bool FreeForAllKill { get; set; }

    /// <summary>A multi-kill of at least three.</summary>
    public bool FreeForAllTripleKill { get; set; }

    public bool TeamModeKill { get; set; }

    public bool TeamTripleKill { get; set; }

    /// <summary>Three finished multi-kills.</summary>
    public bool TeamThirdMultiKill { get; set; }

    public bool TeamWin { get; set; }

    public bool TeamLoss { get; set; }

    public bool TeamWinWithFriend { get; set; }

    /// <summary>How many emotes the player has used.</summary>
    public int EmoteCount { get; private set; }

    public void RecordEmote() => EmoteCount++;

    /// <param name="multiKill">The kills of the current multi-kill.</param>
    /// <param name="finishedMultiKills">The number of finished multi-kills.</param>
    public void RecordKill(bool inTeams, int multiKill, int finishedMultiKills)
    {
        if (inTeams)
        {
            TeamModeKill = true;
            TeamTripleKill |= multiKill >= TripleKill;
            TeamThirdMultiKill |= finishedMultiKills >= RequiredMultiKills;
        }
        else
        {
            FreeForAllKill = true;
            FreeForAllTripleKill |= multiKill >= TripleKill;
        }
    }

    public void RecordTeamResult(bool hasWon, bool withFriend) => (TeamWin, TeamLoss, TeamWinWithFriend) = (hasWon, !hasWon, hasWon && withFriend);
}
