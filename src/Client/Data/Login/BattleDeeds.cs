namespace Client.Data;

/// <summary>What the player here has done in one match, for the day's tasks.</summary>
/// <param name="areTeams">Teams fight in it.</param>
public sealed class BattleDeeds(bool areTeams = false)
{
    private const int LongStreak = 3;

    public bool AreTeams => areTeams;

    public bool HasKilled { get; private set; }

    /// <summary>Three kills in a row; where teams fight, three times two in a row.</summary>
    public bool HasLongStreak { get; private set; }

    /// <summary>How often the player has said something.</summary>
    public int Emotes { get; private set; }

    /// <summary>How it ended for the player's team; neither without teams.</summary>
    public bool HasTeamWon { get; private set; }

    public bool HasTeamLost { get; private set; }

    public bool HasWonWithFriend { get; private set; }

    public void NoteEmote() => Emotes++;

    public void NoteKill(int streak)
    {
        HasKilled = true;
        HasLongStreak |= streak >= LongStreak;
    }

    public void NoteEndOfTeams(bool hasWon, bool withFriend) => (HasTeamWon, HasTeamLost, HasWonWithFriend) = (hasWon, !hasWon, hasWon && withFriend);
}
