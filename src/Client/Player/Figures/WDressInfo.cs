namespace Client.Player;

/// <summary>The piece of clothing that a figure wears on one body part.</summary>
public readonly record struct WDressInfo(string Part, string SkinId)
{
    /// <summary>Scripts also pass -1 for nothing.</summary>
    public bool IsValid => !string.IsNullOrEmpty(Part) && !string.IsNullOrEmpty(SkinId) && SkinId != "-1";

    /// <summary>Several parts can share a slot: "Torso", "Torso_2".</summary>
    public string Slot => GetPrefix(Part);

    /// <summary>Skins whose ids only differ behind an underscore share a folder.</summary>
    public string Folder => $"{Slot}/{GetPrefix(SkinId)}";

    private static string GetPrefix(string name) => name.IndexOf('_') is > 0 and var at ? name[..at] : name;
}
