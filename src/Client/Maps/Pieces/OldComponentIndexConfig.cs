namespace Client.Maps;

/// <summary>Maps a component's name in old maps ("theme/name") to its current number.</summary>
public sealed class OldComponentIndexConfig : ConfigRow
{
    public string prefab_name = "";
    public int index_id;
}
