namespace Client.Maps;

/// <summary>What an old map calls a component ("theme/name") and the number that it has now.</summary>
public sealed class OldComponentIndexConfig : ConfigRow
{
    public string prefab_name = "";
    public int index_id;
}
