using Client.Player;

namespace Client.Match;

/// <summary>What the player here has done in this match, for the day's tasks.</summary>
public sealed class BattleDeeds
{
    private const int LongStreak = 3;

    public bool HasKilled { get; private set; }

    /// <summary>Three kills in a row; where teams fight, three times two in a row.</summary>
    public bool HasLongStreak { get; private set; }

    /// <summary>How often he has said something.</summary>
    public int Emotes { get; private set; }

    public void NoteEmote() => Emotes++;

    public void Note(PlayerInfo killer, BattleEntryMode mode)
    {
        if (mode is BattleEntryMode.T1Melee or BattleEntryMode.T2V2)
        {
            HasKilled = true;
            HasLongStreak |= (mode == BattleEntryMode.T2V2 ? killer.continue_kill2more_num : killer.continue_kill_num) >= LongStreak;
        }
    }
}
