namespace Client.Links;

/// <summary>
/// State of a level that only machines have which were there from its beginning. The host sends it to players who join a running match, as a part of
/// its snapshot.
/// </summary>
public interface IPicturePart
{
    void Describe(MMStream to)
    {
    }

    /// <summary>
    /// From now on it is exactly so, whatever was here before: this machine may have been the host and have gone on alone while its line stood still.
    /// The level may still be on its way here: what needs it waits by <see cref="MapObjects.LevelPast.WhenThere"/>. All has to be read in any case,
    /// since the other parts follow.
    /// </summary>
    void Learn(MMStream from)
    {
    }
}
