using Client.Data;

namespace Client.Modes;

/// <summary>How good the player's opponents are: newcomers begin with weak ones, and players who win matches get better ones.</summary>
internal static class BotDifficulty
{
    private const string Alone = "rival_skill";

    /// <summary>The stored number of the first step. It was added later, and numbers that were stored before keep their meaning.</summary>
    private const int First = -1;

    /// <summary>
    /// The bots of each step, by the numbers of their configurations: 2 is a beginner, 1 decent, 3 a master. The first is the opponent in a duel, the last
    /// the teammate in a team, who is never better than both opponents, nor worse.
    /// </summary>
    private static readonly int[][] s_casts = [[2, 2, 2], [2, 1, 2], [2, 3, 1], [1, 3, 1], [3, 1, 3], [3, 3, 3]];

    /// <summary>For matches among bots: one of each kind.</summary>
    private static readonly int[] s_mixed = [2, 3, 1];

    /// <summary>
    /// With friends one wins more often than alone, or less, and who runs well doesn't always fight well. So from their first match on, matches with friends
    /// and races count by themselves.
    /// </summary>
    private static string Preference =>
        (MatchSetup.Running?.Room is null ? Alone : "rival_skill_in_company") + (MatchSetup.CurrentMode.IsRace ? "_race" : "");

    private static int Step
    {
        get => Math.Clamp(Preferences.GetInt(Preference, Preferences.GetInt(Alone, First)) - First, 0, s_casts.Length - 1);
        set => Preferences.SetInt(Preference, Math.Clamp(value, 0, s_casts.Length - 1) + First);
    }

    public static int[] Cast(bool hasPlayer) => hasPlayer ? s_casts[Step] : s_mixed;

    /// <summary>The server has drawn how its room's bots play. But only the host moves them, and that client knows how its player has fared.</summary>
    public static void Adapt(IEnumerable<AIPlayerStaticData> bots)
    {
        foreach (var (bot, kind) in bots.OrderByDescending(static bot => bot.id_in_room).Zip(s_casts[Step]))
        {
            bot.aiIndex = kind;
        }
    }

    /// <summary>Called after a match.</summary>
    public static void RecordResult(bool hasWon) => Step += hasWon ? 1 : -1;
}
