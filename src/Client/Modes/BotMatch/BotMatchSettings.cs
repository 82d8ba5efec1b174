namespace Client.Modes;

/// <summary>What a match against bots shall be like.</summary>
/// <param name="Level">A level of the scene table, or 0 for another one each time.</param>
/// <param name="OnlyWatch">Nobody plays here: the bots are among themselves.</param>
public sealed record BotMatchSettings(int Level = 0, int Bots = 3, int Rounds = 5, bool OnlyWatch = false)
{
    /// <summary>With more, levels are crowded.</summary>
    public const int MostBots = 6;

    /// <summary>For the next match.</summary>
    public static BotMatchSettings Next { get; set; } = new();
}
