namespace Server;

/// <summary>Players' maps that the server keeps, as far as rooms need them. Asked while all rooms wait: it must answer within a moment.</summary>
public interface IMapPool
{
    /// <summary>A machine that is sent to a missing map loses its match.</summary>
    bool Has(long map);

    /// <summary>Whether there is such a map, and it is fit for the kind of level.</summary>
    bool Has(long map, LevelKind kind);

    /// <summary>Some maps that are fit for the kind of level, in any order.</summary>
    IReadOnlyList<long> Pick(LevelKind kind, bool areOfficial, int most);
}

internal sealed class NoMaps : IMapPool
{
    public bool Has(long map) => false;

    public bool Has(long map, LevelKind kind) => false;

    public IReadOnlyList<long> Pick(LevelKind kind, bool areOfficial, int most) => [];
}
