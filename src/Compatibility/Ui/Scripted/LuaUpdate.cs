using EngineApi.Lua;

namespace Client.Ui;

/// <summary>A table's function "Update", looked up once: it runs in every frame.</summary>
internal struct LuaUpdate
{
    private LuaFunction? _funcUpdate;

    /// <summary>Ignores a function that is added to the table later.</summary>
    public void Bind(LuaTable? table) => _funcUpdate = table?.Get<LuaFunction>("Update");

    public readonly void Run(LuaTable? table) => _funcUpdate?.TryCall(table);

    public void Release()
    {
        _funcUpdate?.Dispose();
        _funcUpdate = null;
    }
}
