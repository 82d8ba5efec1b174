using Client.Maps;

namespace Client.MapEditor;

/// <summary>Draws a line around the part of the map that players can see.</summary>
public sealed class EditorEdges : ScriptBehaviour
{
    private const float Depth = -200;

    /// <summary>The line's width as a fraction of the visible height, so that it is visible at any zoom.</summary>
    private const float Width = 0.005f;

    /// <summary>The area that the fighters' camera shows when it doesn't move.</summary>
    public static readonly LevelEdges Arena = new(-17.78f, 17.78f, -10, 10);

    private LineRenderer _line = null!;
    private LevelEdges _shown;

    public static LevelEdges PartVisibleInMatch =>
        MapEditorConfig.HasMovableBorders ? MapEditorStroageData.Edges.GetVisiblePart(Arena.Left - Arena.Right, Arena.Up - Arena.Down) : Arena;

    public static bool Contains(Vector3 position) =>
        PartVisibleInMatch is var edges && edges.Right <= position.z && position.z <= edges.Left && edges.Down <= position.y && position.y <= edges.Up;

    protected override void Start() => _line = GetComponent<LineRenderer>()!;

    protected override void LateUpdate()
    {
        if (EditorView.ins is { } view)
        {
            _line.startWidth = _line.endWidth = 2 * view.Size * Width;
        }
        var edges = PartVisibleInMatch;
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
