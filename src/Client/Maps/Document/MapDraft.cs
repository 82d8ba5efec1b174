namespace Client.Maps;

/// <summary>What is said about the map that is being built. Each map that is begun or opened gets its own, so nothing of the last one stays.</summary>
public sealed class MapDraft
{
    /// <summary>That of the map that was opened last, also while it is tried out.</summary>
    public static MapDraft Current { get; set; } = new();

    public int Theme { get; set; } = 1;

    public MapGameMode Mode { get; init; }

    public string Name { get; set; } = "";

    public string Brief { get; set; } = "";

    /// <summary>Where the map ends, if it is a race or a large one.</summary>
    public LevelEdges Edges { get; set; } = PlayableMap.UsualEdges;
}
