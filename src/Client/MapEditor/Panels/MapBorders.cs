using Client.Maps;

namespace Client.MapEditor;

public enum MapBorder
{
    Left,
    Right,
    Up,
    Down,
}

/// <summary>Widens and narrows races and large maps. They never become smaller than what the fighters' camera sees, nor larger than a level can be.</summary>
public static class MapBorders
{
    private const float LeastWidth = 24;
    private const float LeastHeight = 22;

    /// <param name="step">How far outwards.</param>
    public static void Move(MapBorder border, float step)
    {
        var edges = MapEditorStroageData.Edges;
        var (now, least) = border switch
        {
            MapBorder.Left => (edges.Left, LeastWidth),
            MapBorder.Right => (-edges.Right, LeastWidth),
            MapBorder.Up => (edges.Up, LeastHeight),
            _ => (-edges.Down, LeastHeight),
        };
        var wanted = now + step;
        if (!float.IsFinite(wanted) || wanted < least)
        {
            return;
        }
        var moved = border switch
        {
            MapBorder.Left => edges with { Left = wanted },
            MapBorder.Right => edges with { Right = -wanted },
            MapBorder.Up => edges with { Up = wanted },
            _ => edges with { Down = -wanted },
        };
        if (moved != PlayableMap.Clamp(moved))
        {
            return;
        }
        EditorRuntime.MoveEdges(moved);
        // Shows the border that has moved.
        if (EditorView.ins is { } view && !view.Shows(border))
        {
            view.ShowWhole();
        }
    }
}
