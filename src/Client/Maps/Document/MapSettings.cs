namespace Client.Maps;

/// <summary>The settings of the map that is being built. Each new or opened map gets its own, so nothing of the last one stays.</summary>
public sealed class MapSettings
{
    /// <summary>The settings of the map that was opened last, also during test play.</summary>
    public static MapSettings Current { get; set; } = new();

    public int Theme { get; set; } = 1;

    public MapGameMode Mode { get; init; }

    public string Name { get; set; } = "";

    public string Brief { get; set; } = "";

    /// <summary>Where the map ends, if it is a race or a large one.</summary>
    public LevelEdges Edges { get; set; } = MapValidator.DefaultEdges;
}
