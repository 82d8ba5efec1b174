namespace Client.Modes;

/// <summary>The map that is being made, tried out against one bot.</summary>
public sealed class MapEditorPreviewRunner : MapRunner
{
    /// <summary>The editor leaves its map here.</summary>
    public static string record_json { get; set; } = "";

    protected override string MainScene => "MapEditorPreview";

    protected override string MapJson => record_json;

    protected override int Bots => 1;
}
