namespace EngineApi.Lua;

/// <summary>The rules of the sandbox for plug-ins, which have access only to what they are given.</summary>
/// <param name="Libraries">
/// The functions that they get besides the bound types, a line for each library: <c>table: concat insert</c>. A line that begins with a colon
/// lists global ones, one that begins with <c>require</c> those of a module.
/// </param>
/// <param name="CanSee">The objects of the scene that they have access to. All others are nil for them.</param>
public sealed record LuaSandboxRules(string Libraries, Func<GameObject, bool> CanSee)
{
    /// <summary>How long their start may take, with everything that the host does for them. Later calls get much less.</summary>
    public required TimeSpan StartupTimeLimit { get; init; }

    /// <summary>The fraction of all time that they may take, over all calls.</summary>
    public required double TimeShare { get; init; }

    /// <summary>The most memory that they may use outside of Lua's own: lists, strings, textures.</summary>
    public required long MaxHostBytes { get; init; }

    /// <summary>Called with errors in their callbacks, which are also logged.</summary>
    public Action<Exception>? OnError { get; init; }

    /// <summary>Records that the scripts run, or that the host works for them, so that a crash can be traced to them.</summary>
    public CrashMarker? CrashMarker { get; init; }
}
