namespace Client.Modes;

/// <summary>How good the player's rivals are: a newcomer begins with gentle ones, and who wins matches gets better ones.</summary>
internal static class RivalSkill
{
    private const string Preference = "rival_skill";

    /// <summary>What is stored for the first step. It has come later, and what players had reached before still means the same.</summary>
    private const int First = -1;

    /// <summary>The kinds of the bots in their order, by the numbers of their records: 2 is a beginner, 1 decent, 3 a master.</summary>
    private static readonly int[][] s_casts = [[2, 2, 2], [2, 2, 1], [2, 1, 3], [1, 3, 1], [3, 1, 3], [3, 3, 3]];

    /// <summary>For bots among themselves: of each kind as many.</summary>
    private static readonly int[] s_mixed = [2, 3, 1];

    private static int Step
    {
        get => Math.Clamp(Preferences.GetInt(Preference, First) - First, 0, s_casts.Length - 1);
        set => Preferences.SetInt(Preference, Math.Clamp(value, 0, s_casts.Length - 1) + First);
    }

    public static int[] Cast(bool hasPlayer) => hasPlayer ? s_casts[Step] : s_mixed;

    /// <summary>A match is over.</summary>
    public static void Learn(bool hasWon) => Step += hasWon ? 1 : -1;
}
