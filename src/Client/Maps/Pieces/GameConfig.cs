using System.Globalization;
using Client.Script;
using EngineApi.Lua;

namespace Client.Maps;

/// <summary>The piece types and themes of maps, read once from the tables of the scripts.</summary>
public sealed class GameConfig
{
    private const string Components = "TBX.component_config";

    private static GameConfig? s_instance;

    /// <summary>The rows of each table by their numbers, in the table's order.</summary>
    private readonly Dictionary<string, OrderedDictionary<int, IConfigItem>> _allConfigDict = [];
    private readonly Dictionary<string, int> _idsByOldName = [];

    /// <summary>Reads the running scripts' tables, or their files for scenes that start without the scripts or with broken ones.</summary>
    public static GameConfig instance
    {
        get
        {
            if (s_instance is null)
            {
                s_instance = new GameConfig();
                if (ScriptClient.GetMainState() is { } scripts && ScriptTables.ReadRows(scripts, Components) is not null)
                {
                    s_instance.InitAllConfig(name => ScriptTables.ReadRows(scripts, name));
                }
                else
                {
                    ScriptTables.CallWithFileReader(s_instance.InitAllConfig);
                }
            }
            return s_instance;
        }
    }

    /// <summary>Forgets all tables, so that changed ones are read again.</summary>
    public static void ClearCache()
    {
        s_instance = null;
        PieceExtents.ClearCache();
    }

    /// <summary>Reads all tables, each only the first time. Null stands for a table that the scripts don't have.</summary>
    public void InitAllConfig(Func<string, IEnumerable<(string Key, ConfigCells? Row)>?> getTable)
    {
        InitConfig<ComponentConfig>(getTable(Components));
        InitConfig<OldComponentIndexConfig>(getTable("TBX.OldComponentIndex_config"));
        InitConfig<MapThemeConfig>(getTable("TBX.MapTheme_config"));
        foreach (var row in Rows<OldComponentIndexConfig>())
        {
            _idsByOldName.TryAdd(row.prefab_name, row.index_id);
        }
    }

    /// <summary>Reads one table. An invalid cell discards all of it, since an incomplete table would look complete.</summary>
    public void InitConfig<T>(IEnumerable<(string Key, ConfigCells? Row)>? table) where T : IConfigItem, new()
    {
        var kind = typeof(T).Name;
        if (_allConfigDict.ContainsKey(kind))
        {
            return;
        }
        try
        {
            var rows = new OrderedDictionary<int, IConfigItem>();
            foreach (var (key, cells) in table ?? throw new FormatException("the scripts have no such table"))
            {
                if (cells is null)
                {
                    continue;
                }
                var row = new T();
                row.SetKey(int.Parse(key, CultureInfo.InvariantCulture));
                row.CreateByLuaTable(cells);
                if (!rows.TryAdd(row.GetKey(), row))
                {
                    // "The table has this key twice".
                    Debug.LogError($"[{kind}][{key}]配置表key重复：{row.GetKey()}");
                }
            }
            _allConfigDict.Add(kind, rows);
        }
        catch (Exception e) when (e is FormatException or OverflowException or LuaException)
        {
            Debug.LogError($"{kind}: {e.Message}");
        }
    }

    public ComponentConfig? GetComponentConfig(int id) => Row<ComponentConfig>(id);

    /// <summary>The piece type by its id as text, as maps contain it; null if there is none.</summary>
    public ComponentConfig? GetComponentConfig(string prefab) => int.TryParse(prefab, CultureInfo.InvariantCulture, out var id) ? GetComponentConfig(id) : null;

    public MapThemeConfig? GetMapThemeConfig(int id) => Row<MapThemeConfig>(id);

    /// <summary>Whether a piece type has this name in old maps. These names have the form "theme/name".</summary>
    public bool HasOldPieceName(string path) => _idsByOldName.ContainsKey(path);

    /// <summary>The id of the piece type with this name in old maps; 0 if there is none.</summary>
    public int GetComponentIdByName(string path)
    {
        if (!_idsByOldName.TryGetValue(path, out var id))
        {
            // "There is no id for this piece; its path is".
            Debug.LogError(" 组件找不到索引， 组件路径: " + path);
        }
        return id;
    }

    /// <summary>The piece types that a group of the palette offers for the map that is being built.</summary>
    public List<ComponentConfig> GetComponentsByGroup(int groupId)
    {
        var theme = MapEditorConfig.CurrentSelectTheme;
        return theme <= 0 ? [] :
        [
            .. Rows<ComponentConfig>().Where(row => row.group_id == groupId && row.GM_only == 0
                && MapVersions.IsHasTheme(row.theme_id, theme)
                && MapVersions.IsHasGameMode(row.game_mode, (int)MapEditorConfig.CurrentMapGameMode)),
        ];
    }

    internal IEnumerable<T> Rows<T>() where T : IConfigItem => _allConfigDict.GetValueOrDefault(typeof(T).Name)?.Values.Cast<T>() ?? [];

    private T? Row<T>(int id) where T : class, IConfigItem => _allConfigDict.GetValueOrDefault(typeof(T).Name)?.GetValueOrDefault(id) as T;
}
