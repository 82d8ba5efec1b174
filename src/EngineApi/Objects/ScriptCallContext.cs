namespace EngineApi;

/// <summary>The scripts on whose behalf code is running, and their permissions. Each thread has an instance of its own, which callers may keep.</summary>
internal sealed class ScriptCallContext
{
    /// <summary>The id of the scripts, stored in new objects; 0 for the game's own code.</summary>
    public int id;

    /// <summary>Null for scripts without restrictions.</summary>
    public ScriptSandbox? sandbox
    {
        get;
        set
        {
            // Set at every call from a script, nearly always to the same value: comparing is cheaper than the garbage collector's write barrier.
            if (!ReferenceEquals(field, value))
            {
                field = value;
            }
        }
    }

    /// <summary>
    /// Runs the action on behalf of other scripts, or of the game itself (0): the prototypes of the game's templates belong to the game, whichever script
    /// needs them first.
    /// </summary>
    public T RunAs<T>(int creatorId, ScriptSandbox? creatorSandbox, Func<T> action)
    {
        var before = (id, sandbox);
        (id, sandbox) = (creatorId, creatorSandbox);
        try
        {
            return action();
        }
        finally
        {
            (id, sandbox) = before;
        }
    }
}
