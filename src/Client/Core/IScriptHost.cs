namespace Client.Core;

/// <summary>What the core services ask of the game's scripts. The Lua host puts itself into <see cref="Live"/>.</summary>
public interface IScriptHost
{
    /// <summary>The running host; null before it starts and after it ends, when calls to the scripts are dropped.</summary>
    static IScriptHost? Live { get; set; }

    /// <summary>Raises an event for the scripts, in the way that they expect of its group. The game calls <see cref="Base.Events.FireLua"/>.</summary>
    void EventsFire(string ns, string name, params object?[] args);

    void CallGlobalFunction(string name, params object?[] args);

    /// <summary>What a global function without arguments answers; false when there is none.</summary>
    bool AsksFor(string name);

    /// <summary>The text that the function at a dotted path answers; null when there is none.</summary>
    string? CallTextFunction(string path, string argument);

    /// <summary>Gives back the memory of all that the scripts no longer need.</summary>
    void CollectGarbage();
}
