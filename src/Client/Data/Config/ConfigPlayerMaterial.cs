namespace Client.Data;

/// <summary>Materials that fighters can have, by number.</summary>
[Spare]
public sealed class ConfigPlayerMaterial : ConfigBase
{
    public MaterialKVP? m_Materials;

    public Material? GetMaterial(int id) => m_Materials?[id];
}

[Serializable]
[Spare]
public sealed class MaterialConfig : SerializableKVP<int, Material>;

[Serializable]
[Spare]
public sealed class MaterialKVP : SerializableDictionary<int, Material, MaterialConfig>;
