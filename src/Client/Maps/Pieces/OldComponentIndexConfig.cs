namespace Client.Maps;

/// <summary>What an old map calls a component ("theme/name") and the number that it has now.</summary>
public sealed class OldComponentIndexConfig : IConfigItem
{
    public int id;
    public string prefab_name = "";
    public int index_id;

    public int GetKey() => id;

    public void SetKey(int key) => id = key;

    public void CreateByLuaTable(ConfigCells table)
    {
        prefab_name = table.Text(nameof(prefab_name));
        index_id = table.Number(nameof(index_id));
    }
}
