using Client.Maps;
using EngineApi.Lua;

namespace Client.Script;

/// <summary>Takes tables of constants over from the scripts.</summary>
internal static class ScriptTables
{
    /// <summary>Null when the scripts have no such table.</summary>
    public static IEnumerable<(string Key, ConfigCells? Row)>? Rows(LuaState lua, string name) =>
        lua.Get<Dictionary<string, Dictionary<string, string>>>(name)?.Select(static row => (row.Key, (ConfigCells?)new ConfigCells(row.Value)));
}
