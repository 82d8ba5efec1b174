namespace Server;

/// <summary>The maps on the server, as rooms need them. Each call blocks all rooms, so it must return at once.</summary>
public interface IMapPool
{
    /// <summary>Whether the server has the map. Clients that are told to download a missing one leave the room.</summary>
    bool Exists(long map);

    /// <summary>The id of the map's current revision, a new one after each change; 0 if there is none, or it doesn't suit the kind of level.</summary>
    long GetCurrentRevisionId(long map, LevelKind kind);

    /// <summary>The ids of the current revisions of some maps that suit the kind of level, in any order.</summary>
    /// <param name="areOfficial">True for maps that count as the game's own, false for all others.</param>
    IReadOnlyList<long> Pick(LevelKind kind, bool areOfficial, int maxMaps);
}

internal sealed class EmptyMapPool : IMapPool
{
    public bool Exists(long map) => false;

    public long GetCurrentRevisionId(long map, LevelKind kind) => 0;

    public IReadOnlyList<long> Pick(LevelKind kind, bool areOfficial, int maxMaps) => [];
}
