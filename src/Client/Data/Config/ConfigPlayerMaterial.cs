namespace Client.Data;

/// <summary>Materials that fighters can have, by number.</summary>
public sealed class ConfigPlayerMaterial : ConfigBase
{
    public MaterialKVP? m_Materials;

    public Material? GetMaterial(int id) => m_Materials?[id];
}

[Serializable]
public sealed class MaterialConfig : SerializableKVP<int, Material>;

[Serializable]
public sealed class MaterialKVP : SerializableDictionary<int, Material, MaterialConfig>;
