namespace EngineApi;

/// <summary>Which scripts have called the program, and what they may do there. Each thread has one for good, so that it is found once only.</summary>
internal sealed class ScriptsAtWork
{
    /// <summary>They are the makers of new objects; 0 for the program itself.</summary>
    public int id;

    /// <summary>Null for scripts that may do all.</summary>
    public Stranger? stranger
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

    /// <summary>Does something in another name: what all share belongs to the program, whoever needs it first.</summary>
    public T Do<T>(int maker, Stranger? who, Func<T> action)
    {
        var before = (id, stranger);
        (id, stranger) = (maker, who);
        try
        {
            return action();
        }
        finally
        {
            (id, stranger) = before;
        }
    }
}
