namespace Client.Data;

/// <summary>Everything that players can wear.</summary>
public sealed class ConfigSkins : ConfigBase
{
    public SkinItem[] items = [];
}

/// <summary>Something to wear. For each place that it covers there is a piece of this name.</summary>
[Serializable]
public sealed class SkinItem
{
    public int id;
    public string name = "";
    public SkinItemKind kind;
    public SkinPartType[] places = [];

    /// <summary>From the front one doesn't see it, or hardly.</summary>
    public bool IsOnBack => kind == SkinItemKind.Extra && places is [SkinPartType.Torso or SkinPartType.Hip];
}

/// <summary>One wears one head and one suit at a time, but any number of extras.</summary>
public enum SkinItemKind
{
    Head,

    /// <summary>Covers the whole body. If a head is chosen too, it replaces the suit's own.</summary>
    Suit,
    Extra,
}
