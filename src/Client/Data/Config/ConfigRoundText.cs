namespace Client.Data;

/// <summary>Lines for the banner after a death in a match without a room, unless only one fighter is left or the dead one is revived.</summary>
public sealed class ConfigRoundText : ConfigBase
{
    public string[] texts = [];

    /// <summary>A random line; null if there is none.</summary>
    public string? Gen() => texts.Length > 0 ? texts[Random.Range(0, texts.Length)] : null;
}
