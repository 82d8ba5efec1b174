namespace EngineApi.Lua;

/// <summary>An operation whose code is generated at its first call.</summary>
internal sealed class LuaLazyOperation
{
    /// <summary>After so many calls, compiling is worth its time.</summary>
    private const int Often = 200;

    /// <summary>Spreads the compilation of members that are used together over several frames.</summary>
    private const int Apart = 10;

    private static int s_order;

    public LuaLazyOperation(Func<LuaOperation> make) => Run = (lua, count) => (Run = make())(lua, count);

    /// <summary>Interprets the code at first: most members are used a few times only, many of them in one frame, which mustn't wait for a compiler.</summary>
    public LuaLazyOperation(Func<LuaOperationBuilder> write) => Run = (lua, count) => Begin(write())(lua, count);

    public LuaOperation Run { get; private set; }

    private LuaOperation Begin(LuaOperationBuilder builder)
    {
        var interpreted = builder.Interpret();
        var left = Often + s_order++ % 100 * Apart;
        return Run = (lua, count) => left-- > 0 ? interpreted(lua, count) : (Run = builder.Compile())(lua, count);
    }
}
