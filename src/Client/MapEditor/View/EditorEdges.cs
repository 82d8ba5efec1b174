using Client.Maps;

namespace Client.MapEditor;

/// <summary>Draws where the picture ends: who plays the map never sees more of it.</summary>
public sealed class EditorEdges : ScriptBehaviour
{
    private const float Depth = -200;

    /// <summary>Of the line, as a part of the height that can be seen: from afar it is as easy to see.</summary>
    private const float Width = 0.005f;

    /// <summary>What the fighters' camera sees from one place.</summary>
    public static readonly LevelEdges Arena = new(-17.78f, 17.78f, -10, 10);

    private LineRenderer _line = null!;
    private LevelEdges _shown;

    public static LevelEdges Current => MapEditorConfig.HasBorders ? MapEditorStroageData.Edges.SeenBy(Arena.Left - Arena.Right, Arena.Up - Arena.Down) : Arena;

    public static bool Surround(Vector3 place) =>
        Current is var edges && edges.Right <= place.z && place.z <= edges.Left && edges.Down <= place.y && place.y <= edges.Up;

    protected override void Start() => _line = GetComponent<LineRenderer>()!;

    protected override void LateUpdate()
    {
        if (EditorView.ins is { } view)
        {
            _line.startWidth = _line.endWidth = 2 * view.Size * Width;
        }
        var edges = Current;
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
