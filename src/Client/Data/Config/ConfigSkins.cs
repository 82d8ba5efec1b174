namespace Client.Data;

/// <summary>Everything that players can wear.</summary>
public sealed class ConfigSkins : ConfigBase
{
    public SkinItem[] items = [];
}

/// <summary>An item that players can wear. For each body part in <see cref="places"/> there is a skin part with the item's name.</summary>
[Serializable]
public sealed class SkinItem
{
    public int id;
    public string name = "";
    public SkinItemKind kind;
    public SkinPartType[] places = [];

    /// <summary>Whether menus show the item from behind.</summary>
    public bool IsOnBack => kind == SkinItemKind.Extra && places is [SkinPartType.Torso or SkinPartType.Hip];
}

/// <summary>A fighter wears one head and one suit at a time, but several extras if they are on different body parts.</summary>
public enum SkinItemKind
{
    Head,

    /// <summary>Covers the whole body. If a head is chosen too, it replaces the suit's own.</summary>
    Suit,
    Extra,
}
