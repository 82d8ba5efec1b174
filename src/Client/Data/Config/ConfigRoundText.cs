namespace Client.Data;

/// <summary>Lines for the banner at a round's start.</summary>
public sealed class ConfigRoundText : ConfigBase
{
    public string[] texts = [];

    /// <summary>A random line; null if there is none.</summary>
    public string? Gen() => texts.Length > 0 ? texts[Random.Range(0, texts.Length)] : null;
}
