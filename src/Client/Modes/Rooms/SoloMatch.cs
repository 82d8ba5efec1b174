namespace Client.Modes;

/// <summary>What a match against bots shall be like, when the player is alone.</summary>
/// <param name="Level">A level of the scene table, or 0 for another one each time.</param>
/// <param name="OnlyWatch">The player's own fighter is a bot too.</param>
public sealed record SoloMatch(int Level = 0, int Bots = 3, int Rounds = 5, bool OnlyWatch = false, BattleEntryMode Mode = BattleEntryMode.T1Melee)
{
    /// <summary>For the next match.</summary>
    public static SoloMatch Next { get; set; } = new();
}
