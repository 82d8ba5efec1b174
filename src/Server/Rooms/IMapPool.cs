namespace Server;

/// <summary>Players' maps on the server, as rooms need them. Each call blocks all rooms, so it must return at once.</summary>
public interface IMapPool
{
    /// <summary>A client that has to load a missing map loses its match.</summary>
    bool Exists(long map);

    /// <summary>The id of the map's present state; 0 if there is none, or it doesn't suit the kind of level.</summary>
    long GetState(long map, LevelKind kind);

    /// <summary>The present states of some maps that suit the kind of level, in any order.</summary>
    IReadOnlyList<long> Pick(LevelKind kind, bool areOfficial, int maxMaps);
}

internal sealed class EmptyMapPool : IMapPool
{
    public bool Exists(long map) => false;

    public long GetState(long map, LevelKind kind) => 0;

    public IReadOnlyList<long> Pick(LevelKind kind, bool areOfficial, int maxMaps) => [];
}
