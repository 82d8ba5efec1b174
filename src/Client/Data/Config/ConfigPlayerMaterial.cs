namespace Client.Data;

/// <summary>The materials of the figures in menus, by the number of their color.</summary>
public sealed class ConfigPlayerMaterial : ConfigBase
{
    public MaterialKVP? m_Materials;

    public Material? GetMaterial(int id) => m_Materials?[id];
}

/// <summary>One material with its number.</summary>
[Serializable]
public sealed class MaterialConfig : SerializableKVP<int, Material>;

/// <summary>All materials by their numbers.</summary>
[Serializable]
public sealed class MaterialKVP : SerializableDictionary<int, Material, MaterialConfig>;
