namespace Client.Core;

/// <summary>Access to the game's scripts for code that doesn't know Lua. The Lua host sets itself as <see cref="Live"/>.</summary>
public interface IScriptHost
{
    /// <summary>The running host; null before it starts and after it ends, when calls to the scripts are dropped.</summary>
    static IScriptHost? Live { get; set; }

    /// <summary>Raises an event in the scripts. Game code calls <see cref="Base.Events.FireLua"/> instead, which also works without a host.</summary>
    void EventsFire(string ns, string name, params object?[] args);

    void CallGlobalFunction(string name, params object?[] args);

    /// <summary>The result of a global function without arguments; false if the function doesn't exist or fails.</summary>
    bool CallBoolFunction(string name);

    /// <summary>The text that the function at a dotted path returns; null if the function doesn't exist or fails.</summary>
    string? CallTextFunction(string path, string argument);

    /// <summary>Runs the scripts' garbage collection.</summary>
    void CollectGarbage();
}
