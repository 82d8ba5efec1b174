namespace Client.Multiplayer;

/// <summary>
/// State of a level that clients can only know if they were there from its start. The host sends it to players who join a running match, as a part of
/// its snapshot.
/// </summary>
public interface ISnapshotPart
{
    void WriteTo(MMStream to)
    {
    }

    /// <summary>
    /// Replaces this client's state with the host's. The client may have been the host itself, and have continued alone while its connection was
    /// interrupted. The level may not be loaded yet: use <see cref="MapObjects.LateJoinSync.RunWhenLoaded"/> for changes that need it. Always read all data,
    /// since the other parts follow.
    /// </summary>
    void ReadFrom(MMStream from)
    {
    }
}
