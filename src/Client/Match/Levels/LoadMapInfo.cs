using Wire.Battle;

namespace Client.Match;

/// <summary>A level to play, or a request for one.</summary>
/// <param name="mapIndex">The level's number in the scene table; in a request, one of <see cref="SpecialLevelIds"/>; -1 for none.</param>
/// <param name="kingId">The seat of the last level's winner, the king; 0 for none.</param>
/// <param name="customsId">The id of the player-made map from which the level is built; 0 for the game's own levels.</param>
/// <param name="number">The level's position in the match, from 1; in a request, that of the level before the requested one. 0 in the lobby.</param>
public sealed record LoadMapInfo(int mapIndex, int kingId = 0, long customsId = 0, int number = 0)
{
    public static LoadMapInfo None { get; } = new(-1);

    /// <summary>A request for another level in place of a damaged one. The room only accepts it from the host.</summary>
    public static LoadMapInfo CreateReplacement(LoadMapInfo damaged) => new(SpecialLevelIds.ReplaceBroken, damaged.kingId, number: damaged.number);

    /// <summary>A request that leaves the choice of the level to the room.</summary>
    public static LoadMapInfo CreateRequest(int kingId, int number = 0) => new(SpecialLevelIds.Next, kingId, number: number);
}
