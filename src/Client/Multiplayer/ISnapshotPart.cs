namespace Client.Multiplayer;

/// <summary>
/// State of a level that only machines have which were there from its beginning. The host sends it to players who join a running match, as a part of
/// its snapshot.
/// </summary>
public interface ISnapshotPart
{
    void ToJson(MMStream to)
    {
    }

    /// <summary>
    /// Replaces this machine's state with the host's, whatever it was: this machine may have been the host, and have gone on alone while its connection
    /// hung. The level may not be loaded yet: what needs it is put off with <see cref="MapObjects.LateJoinSync.RunWhenLoaded"/>. Everything has to be read in
    /// any case, since the other parts follow.
    /// </summary>
    void ReadFrom(MMStream from)
    {
    }
}
