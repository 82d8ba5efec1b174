namespace Server;

/// <summary>Players' maps that the server keeps, as far as rooms need them. Asked while all rooms wait: it must answer within a moment.</summary>
public interface IMapPool
{
    /// <summary>A machine that is sent to a missing map loses its match.</summary>
    bool Has(long map);

    /// <summary>The map as it is now; 0 when there is none that is fit for the kind of level.</summary>
    long StateOf(long map, LevelKind kind);

    /// <summary>Some maps that are fit for the kind of level, as they are now, in any order.</summary>
    IReadOnlyList<long> Pick(LevelKind kind, bool areOfficial, int most);
}

internal sealed class NoMaps : IMapPool
{
    public bool Has(long map) => false;

    public long StateOf(long map, LevelKind kind) => 0;

    public IReadOnlyList<long> Pick(LevelKind kind, bool areOfficial, int most) => [];
}
