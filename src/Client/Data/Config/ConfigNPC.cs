namespace Client.Data;

/// <summary>Characters of the lesson who appear together.</summary>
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

    /// <summary>In this field and in those after it, 0 means none or the usual one.</summary>
    public int skinId;

    /// <summary>A set of states in <see cref="ConfigAIFSM"/>.</summary>
    public int ai;
    public int hp;

    /// <summary>The character is pinned to where they land.</summary>
    public bool npcFixedPosition;
}
