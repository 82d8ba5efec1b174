namespace EngineApi.Lua;

/// <summary>How the scripts of a Lua state see the bound types: the game's scripts and plug-ins have different conventions.</summary>
public sealed record LuaDialect
{
    /// <summary>
    /// The game's scripts: types are in modules, <c>T.New(...)</c> creates an object, the number of arguments is checked,
    /// 64-bit integers keep all their digits, an error message begins with the script's line.
    /// </summary>
    public static LuaDialect Game { get; } = new()
    {
        ChecksArgumentCounts = true,
        JoinsStaticAndInstance = true,
        KeepsWideIntegers = true,
        StringsFitChars = true,
        ReadsDelegates = true,
        IndexesByNumber = true,
        NoMethodMatches = "invalid arguments to method: {0}.{1}",
        NoConstructorMatches = "invalid arguments to ctor method: {0}.New",
    };

    /// <summary>
    /// Plug-ins: types have their full names, <c>T(...)</c> creates an object, the number of arguments only selects overloads, all numbers are Lua numbers,
    /// an error in a called method has the exception's type and stack trace.
    /// </summary>
    public static LuaDialect PlugIn { get; } = new()
    {
        UsesFullNames = true,
        ReportsFullExceptions = true,
        NumbersFitBooleans = true,
        LogsCallbackErrors = true,
        MaxExtraArguments = 1,
        NoMethodMatches = "No matched override function {1} to call",
        NoConstructorMatches = "New object failed.",
    };

    /// <summary>Whether a type's name includes its namespace, unless the type was added under another name.</summary>
    internal bool UsesFullNames { get; init; }

    /// <summary>Whether the number of arguments is checked also if a member has only one overload.</summary>
    internal bool ChecksArgumentCounts { get; init; }

    /// <summary>Whether type tables have instance members too, objects have static ones, and overloads can be of both kinds.</summary>
    internal bool JoinsStaticAndInstance { get; init; }

    /// <summary>Whether integers too big for a Lua number are passed as objects of their own.</summary>
    internal bool KeepsWideIntegers { get; init; }

    /// <summary>Whether a string with a single character can be passed as a character.</summary>
    internal bool StringsFitChars { get; init; }

    /// <summary>Whether members with a delegate can be read, not only set.</summary>
    internal bool ReadsDelegates { get; init; }

    /// <summary>Whether <c>list[0]</c> reads an element of a host list or array.</summary>
    internal bool IndexesByNumber { get; init; }

    /// <summary>Whether a number counts as a boolean when an overload is chosen (not when it is read).</summary>
    internal bool NumbersFitBooleans { get; init; }

    /// <summary>The highest number of arguments for a <c>params</c> array, if a member has several overloads.</summary>
    internal int MaxExtraArguments { get; init; } = int.MaxValue;

    /// <summary>Whether errors in callbacks without a result are only logged. If not, they end the script's call that led to the callback.</summary>
    internal bool LogsCallbackErrors { get; init; }

    internal bool ReportsFullExceptions { get; init; }

    internal string NoMethodMatches { get; init; } = "";

    internal string NoConstructorMatches { get; init; } = "";
}
