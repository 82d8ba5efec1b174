using Client.MapObjects;
using Client.Maps;

namespace Client.MapEditor;

/// <summary>Draws where the map ends: at the edges of races and large maps, for others at what the fighters' camera sees.</summary>
public sealed class EditorEdges : ScriptBehaviour
{
    private const float Depth = -200;
    private static readonly LevelEdges s_view = new(-17.78f, 17.78f, -10, 10);

    private LineRenderer _line = null!;
    private LevelEdges _shown;

    protected override void Start() => _line = GetComponent<LineRenderer>()!;

    protected override void LateUpdate()
    {
        var edges = MapEditorConfig.CurrentMapGameMode is MapGameMode.Parkour or MapGameMode.Share ? MapEditorStroageData.Edges : s_view;
        if (edges != _shown)
        {
            _shown = edges;
            _line.positions =
            [
                new(Depth, edges.Down, edges.Left), new(Depth, edges.Up, edges.Left), new(Depth, edges.Up, edges.Right), new(Depth, edges.Down, edges.Right),
            ];
        }
    }
}
