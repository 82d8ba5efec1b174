namespace Client.Data;

/// <summary>Characters in the tutorial that appear together.</summary>
public sealed class ConfigNPC : ConfigBase
{
    public List<NpcData> npcList = [];
}

[Serializable]
public sealed class NpcData
{
    /// <summary>The point where the character appears.</summary>
    public int posId;

    /// <summary>Counted from 0; below 0 for bare hands.</summary>
    public int weaponId;

    /// <summary>In this field and those below, 0 means none or the default.</summary>
    public int skinId;

    /// <summary>A set of states in <see cref="ConfigAIFSM"/>.</summary>
    public int ai;
    public int hp;

    /// <summary>Whether the character is pinned to the spot where it lands.</summary>
    public bool npcFixedPosition;
}
