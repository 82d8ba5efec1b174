using Client.MapEditor;

namespace Client.Modes;

/// <summary>The map that is being made, tried out against one bot.</summary>
public sealed class MapEditorPreviewRunner : MapRunner
{
    protected override string MainScene => "MapEditorPreview";

    protected override string MapJson => MapObjectRoot.record_json;

    protected override int Bots => 1;
}
