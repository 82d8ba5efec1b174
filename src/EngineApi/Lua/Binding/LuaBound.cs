namespace EngineApi.Lua;

/// <summary>An operation that is made at its first call.</summary>
internal sealed class LuaBound
{
    /// <summary>So many calls make up for the time that compiling takes.</summary>
    private const int Often = 200;

    /// <summary>What a script uses together isn't compiled in the same frame.</summary>
    private const int Apart = 10;

    private static int s_order;

    public LuaBound(Func<LuaOperation> make) => Run = (lua, count) => (Run = make())(lua, count);

    /// <summary>Most members are used a few times only, many of them in one frame, which mustn't wait for a compiler: that comes later.</summary>
    public LuaBound(Func<LuaCode> write) => Run = (lua, count) => Begin(write())(lua, count);

    public LuaOperation Run { get; private set; }

    private LuaOperation Begin(LuaCode code)
    {
        var interpreted = code.Interpret();
        var left = Often + s_order++ % 100 * Apart;
        return Run = (lua, count) => left-- > 0 ? interpreted(lua, count) : (Run = code.Compile())(lua, count);
    }
}
