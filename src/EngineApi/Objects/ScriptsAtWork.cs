namespace EngineApi;

/// <summary>Which scripts have called the program, and what they may do there. Each thread has one for good, so that it is found once only.</summary>
internal sealed class ScriptsAtWork
{
    /// <summary>They are the makers of new objects; 0 for the program itself.</summary>
    public int id;

    /// <summary>Which objects of the scene strangers find; null for scripts that may see all.</summary>
    public Func<GameObject, bool>? shows
    {
        get;
        set
        {
            // Every call of a script comes here, nearly always with the same; looking costs less than the runtime's note of a write.
            if (!ReferenceEquals(field, value))
            {
                field = value;
            }
        }
    }

    /// <summary>Pictures, fonts and the like, which all share, aren't theirs to destroy.</summary>
    public bool areStrangers => shows is not null;
}
