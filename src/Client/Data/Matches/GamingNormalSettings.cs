namespace Client.Data;

/// <summary>The sources of a custom room's maps.</summary>
[Flags]
public enum GamingMapPackage
{
    None = 0,
    Official = 1,

    /// <summary>Those that players have published.</summary>
    GeneralPlayer = 2,

    /// <summary>The host's own.</summary>
    MyMap = 4,
    /// <summary>Those of the other players in the room.</summary>
    OneRoomOthers = 8,
}

/// <summary>The rules of fights in a custom room. A match ends after a time or a number of levels.</summary>
/// <param name="OverCondition">1 for minutes, 2 for levels; what <paramref name="OverValue"/> counts.</param>
/// <param name="KillGotScore">Points for a kill.</param>
/// <param name="KingGotScore">Points for winning a level.</param>
/// <param name="RoomOpen">Whether everybody sees the room in the list, and can enter without asking.</param>
public sealed record GamingNormalSettings(
    GamingMapPackage Map, int OverCondition, int OverValue, int KillGotScore, int KingGotScore, bool RoomOpen)
{
    public const int ByLevels = 2;
}
