namespace EngineApi.Lua;

/// <summary>An operation that is compiled at its first call.</summary>
internal sealed class LuaBound
{
    public LuaBound(Func<LuaOperation> compile) => Run = (lua, count) => (Run = compile())(lua, count);

    public LuaOperation Run { get; private set; }
}
