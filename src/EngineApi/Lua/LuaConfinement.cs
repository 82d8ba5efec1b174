namespace EngineApi.Lua;

/// <summary>What scripts of strangers get: they begin with nothing.</summary>
/// <param name="Libraries">
/// The functions that they find besides the bound types, a line for each library: <c>table: concat insert</c>. A line that begins with a colon
/// names global ones, one that begins with <c>require</c> what a module has.
/// </param>
/// <param name="Sees">Which objects of the scene they get to see. All others are nil to them.</param>
public sealed record LuaConfinement(string Libraries, Func<GameObject, bool> Sees)
{
    /// <summary>How long their beginning may take, with everything that they ask of the host. Later no call may last nearly as long.</summary>
    public required TimeSpan Patience { get; init; }

    /// <summary>The part of all time that they may take, over all calls.</summary>
    public required double Share { get; init; }

    /// <summary>What they may keep outside of Lua's own memory: lists, texts, pictures.</summary>
    public required long MostHostBytes { get; init; }

    /// <summary>Hears of errors in their callbacks, beside the log.</summary>
    public Action<Exception>? Fails { get; init; }

    /// <summary>Says whether anything is being done for them.</summary>
    public WorkMark? Mark { get; init; }
}
