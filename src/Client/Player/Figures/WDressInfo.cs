namespace Client.Player;

/// <summary>What a figure wears on one part.</summary>
public readonly record struct WDressInfo(string Part, string SkinId)
{
    /// <summary>Scripts say -1 for nothing, too.</summary>
    public bool IsValid => !string.IsNullOrEmpty(Part) && !string.IsNullOrEmpty(SkinId) && SkinId != "-1";
}
