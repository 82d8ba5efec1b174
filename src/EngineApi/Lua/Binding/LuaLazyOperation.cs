namespace EngineApi.Lua;

/// <summary>An operation whose code is generated at its first call.</summary>
internal sealed class LuaLazyOperation
{
    /// <summary>After this many calls, compiling is worth its time.</summary>
    private const int CompileAfterCalls = 200;

    /// <summary>Operations are compiled this many calls apart, so that members used together aren't all compiled in one frame.</summary>
    private const int CompileSpacing = 10;

    private static int s_operationCount;

    public LuaLazyOperation(Func<LuaOperation> create) => Run = (lua, argumentCount) => (Run = create())(lua, argumentCount);

    /// <summary>Interprets the code at first: most members are used a few times only, many of them in one frame, which mustn't wait for a compiler.</summary>
    public LuaLazyOperation(Func<LuaOperationBuilder> build) => Run = (lua, argumentCount) => StartInterpreted(build())(lua, argumentCount);

    public LuaOperation Run { get; private set; }

    private LuaOperation StartInterpreted(LuaOperationBuilder builder)
    {
        var interpreted = builder.Interpret();
        var remainingCalls = CompileAfterCalls + s_operationCount++ % 100 * CompileSpacing;
        return Run = (lua, argumentCount) => remainingCalls-- > 0 ? interpreted(lua, argumentCount) : (Run = builder.Compile())(lua, argumentCount);
    }
}
