using Client.Data;

namespace Client.Modes;

/// <summary>How good the player's opponents are, in six steps: newcomers begin with the easiest one, and players who win matches get harder ones.</summary>
internal static class BotDifficulty
{
    private const string SoloKey = "rival_skill";

    /// <summary>The stored number of the easiest step: below 0, since this step was added later and stored numbers keep their meaning.</summary>
    private const int EasiestStepNumber = -1;

    /// <summary>
    /// The bots of each step, by the numbers of their configurations: 2 is a beginner, 1 decent, 3 a master. The first is the opponent in a duel, the last
    /// the teammate in a team: never better than both opponents, and never worse than both.
    /// </summary>
    private static readonly int[][] s_botsByStep = [[2, 2, 2], [2, 1, 2], [2, 3, 1], [1, 3, 1], [3, 1, 3], [3, 3, 3]];

    /// <summary>The bots of matches that the player only watches: one of each kind.</summary>
    private static readonly int[] s_mixedBots = [2, 3, 1];

    /// <summary>
    /// With friends, players win more often or less often than alone, and good runners aren't always good fighters. So matches with friends and races have
    /// their own difficulty, which starts at that of solo fights.
    /// </summary>
    private static string PreferenceKey =>
        (MatchSetup.Running?.ServerRoom is null ? SoloKey : "rival_skill_in_company") + (MatchSetup.CurrentMode.IsRace ? "_race" : "");

    private static int Step
    {
        get => Math.Clamp(Preferences.GetInt(PreferenceKey, Preferences.GetInt(SoloKey, EasiestStepNumber)) - EasiestStepNumber, 0, s_botsByStep.Length - 1);
        set => Preferences.SetInt(PreferenceKey, Math.Clamp(value, 0, s_botsByStep.Length - 1) + EasiestStepNumber);
    }

    public static int[] GetBotKinds(bool isPlayerFighting) => isPlayerFighting ? s_botsByStep[Step] : s_mixedBots;

    /// <summary>Replaces the skills that the server has given to a room's bots: the host controls the bots, and knows its own player's results.</summary>
    public static void ApplyTo(IEnumerable<AIPlayerStaticData> bots)
    {
        foreach (var (bot, kind) in bots.OrderByDescending(static bot => bot.id_in_room).Zip(s_botsByStep[Step]))
        {
            bot.aiIndex = kind;
        }
    }

    /// <summary>Called after a match.</summary>
    public static void RecordResult(bool hasWon) => Step += hasWon ? 1 : -1;
}
