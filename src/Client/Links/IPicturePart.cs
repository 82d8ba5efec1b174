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
    /// The level may still be on its way here: what needs it waits by <see cref="MapObjects.LevelPast.WhenThere"/>. All has to be read in any case,
    /// since the other parts follow.
    /// </summary>
    void Learn(MMStream from)
    {
    }
}
