namespace Client.Match;

/// <summary>A level to play.</summary>
/// <param name="mapIndex">Its number in the scene table; -1 for none.</param>
/// <param name="kingId">The seat of the last level's king; 0 for nobody.</param>
/// <param name="customsId">The id of the player's map that is built into it; 0 for the game's own levels.</param>
public sealed record LoadMapInfo(int mapIndex, int kingId = 0, long customsId = 0)
{
    /// <summary>In a wish: whichever the room chooses.</summary>
    private const int AnyLevel = 30;

    /// <summary>In the host's wish: the level that the room has chosen is damaged.</summary>
    private const int AnotherLevel = 31;

    public static LoadMapInfo None { get; } = new(-1);

    public static LoadMapInfo InsteadOfDamaged(int kingId) => new(AnotherLevel, kingId);

    public static LoadMapInfo NextAfter(int kingId) => new(AnyLevel, kingId);
}
