using Client.Script;
using EngineApi.Lua;

namespace Client.Maps;

/// <summary>Reads tables of constants from the scripts.</summary>
public static class ScriptTables
{
    /// <summary>
    /// The rows of a table such as "TBX.component_config", with null for entries that aren't rows; null if the scripts have no such table.
    /// </summary>
    public static IEnumerable<(string Key, ConfigCells? Row)>? ReadRows(LuaState lua, string name) =>
        lua.Get<Dictionary<string, object?>>(name)?.Select(static row => (row.Key, GetCells(row.Value)));

    /// <summary>
    /// Calls back with a function that reads tables from their files, for scenes without working scripts. The function only works during the call.
    /// </summary>
    internal static void CallWithFileReader(Action<Func<string, IEnumerable<(string Key, ConfigCells? Row)>?>> callback)
    {
        using var lua = new LuaState(new LuaTypes(LuaDialect.Game));
        callback(name =>
        {
            var script = $"tables/{name.Split('.')[^1]}";
            if (ScriptFileReader.Instance.ReadFile(script) is not { } text)
            {
                return null;
            }
            lua.Run(text, script);
            return ReadRows(lua, name);
        });
    }

    private static ConfigCells? GetCells(object? entry)
    {
        using var row = entry as LuaTable;
        return row?.Read<Dictionary<string, string?>>() is { } cells ? new ConfigCells(cells) : null;
    }
}
