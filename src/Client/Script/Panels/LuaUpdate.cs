using EngineApi.Lua;

namespace Client.Script;

/// <summary>A table's function "Update", looked up once: it runs in every frame.</summary>
internal struct LuaUpdate
{
    private LuaFunction? _func_update;

    /// <summary>What the table gets later doesn't count.</summary>
    public void Keep(LuaTable? table) => _func_update = table?.Get<LuaFunction>("Update");

    public readonly void Run(LuaTable? table) => _func_update?.TryCall(table);

    public void Release()
    {
        _func_update?.Dispose();
        _func_update = null;
    }
}
