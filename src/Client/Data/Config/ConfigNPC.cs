namespace Client.Data;

/// <summary>Characters of the lesson who come together.</summary>
public sealed class ConfigNPC : ConfigBase
{
    public List<NpcData> npcList = [];
}

[Serializable]
public sealed class NpcData
{
    /// <summary>The point where he appears.</summary>
    public int posId;

    /// <summary>Counted from 0; below 0 he has none.</summary>
    public int weaponId;

    /// <summary>From here on 0 means none, or as usual.</summary>
    public int skinId;

    /// <summary>A set of states in <see cref="ConfigAIFSM"/>.</summary>
    public int ai;
    public int hp;

    /// <summary>He is pinned to where he lands.</summary>
    public bool npcFixedPosition;
}
