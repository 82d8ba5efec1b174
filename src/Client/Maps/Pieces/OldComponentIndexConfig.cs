namespace Client.Maps;

/// <summary>The id of a piece that old maps know by its name, "theme/name".</summary>
public sealed class OldComponentIndexConfig : ConfigRow
{
    public string prefab_name = "";
    public int index_id;
}
