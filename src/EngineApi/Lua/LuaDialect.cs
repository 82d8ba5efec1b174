namespace EngineApi.Lua;

/// <summary>How the scripts of a state see the bound types: the same binder serves states with different customs.</summary>
public sealed record LuaDialect
{
    /// <summary>
    /// The game's scripts: types lie in modules, <c>T.New(...)</c> makes an object, every call's argument count is checked,
    /// 64-bit integers keep all their digits, an error text is the bare message.
    /// </summary>
    public static LuaDialect Game { get; } = new()
    {
        ChecksCounts = true,
        JoinsStaticAndInstance = true,
        KeepsWideIntegers = true,
        ReadsDelegates = true,
        IndexesByNumber = true,
        NoMethodFits = "invalid arguments to method: {0}.{1}",
        NoConstructorFits = "invalid arguments to ctor method: {0}.New",
    };

    /// <summary>
    /// Plug-ins: types have their full names, <c>T(...)</c> makes an object, only overloads are checked, all numbers are Lua numbers,
    /// an error text has the exception's type and trace.
    /// </summary>
    public static LuaDialect PlugIn { get; } = new()
    {
        UsesFullNames = true,
        TellsWholeExceptions = true,
        NumbersFitBooleans = true,
        LogsCallbackErrors = true,
        MostFurtherValues = 1,
        NoMethodFits = "No matched override function {1} to call",
        NoConstructorFits = "New object failed.",
    };

    /// <summary>A type is named with its namespace unless the list names it.</summary>
    internal bool UsesFullNames { get; init; }

    /// <summary>A call with too few or too many arguments fails also where a member has a single form.</summary>
    internal bool ChecksCounts { get; init; }

    /// <summary>Type tables offer instance members too, objects offer static ones, and one name may have forms of both kinds.</summary>
    internal bool JoinsStaticAndInstance { get; init; }

    /// <summary>Integers too big for a Lua number travel as objects of their own.</summary>
    internal bool KeepsWideIntegers { get; init; }

    /// <summary>Members that hold a callback can be read, not only set.</summary>
    internal bool ReadsDelegates { get; init; }

    /// <summary><c>list[0]</c> reads an element of a host list or array.</summary>
    internal bool IndexesByNumber { get; init; }

    /// <summary>A number is taken for a boolean when a form is chosen (not when it is read).</summary>
    internal bool NumbersFitBooleans { get; init; }

    /// <summary>How many values a form that ends in any number of them takes, where a member has several forms.</summary>
    internal int MostFurtherValues { get; init; } = int.MaxValue;

    /// <summary>A callback without a result that fails is logged, also where a script's own call led to it, and that call goes on.</summary>
    internal bool LogsCallbackErrors { get; init; }

    internal bool TellsWholeExceptions { get; init; }

    internal string NoMethodFits { get; init; } = "";

    internal string NoConstructorFits { get; init; } = "";
}
