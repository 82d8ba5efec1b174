namespace Client.Links;

/// <summary>
/// What only those know who have seen the level so far. The host describes it to whoever comes into a running match, with all else in its picture of
/// the match.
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
