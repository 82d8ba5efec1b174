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
    private const float MinWidth = 24;
    private const float MinHeight = 22;

    /// <param name="step">How far outwards.</param>
    public static void Move(MapBorder border, float step)
    {
        var edges = MapEditorStroageData.Edges;
        var (now, minSize) = border switch
        {
            MapBorder.Left => (edges.Left, MinWidth),
            MapBorder.Right => (-edges.Right, MinWidth),
            MapBorder.Up => (edges.Up, MinHeight),
            _ => (-edges.Down, MinHeight),
        };
        var newValue = now + step;
        if (!float.IsFinite(newValue) || newValue < minSize)
        {
            return;
        }
        var moved = border switch
        {
            MapBorder.Left => edges with { Left = newValue },
            MapBorder.Right => edges with { Right = -newValue },
            MapBorder.Up => edges with { Up = newValue },
            _ => edges with { Down = -newValue },
        };
        if (moved != PlayableMap.Clamp(moved))
        {
            return;
        }
        EditorRuntime.MoveEdges(moved);
        // Shows the border that has moved.
        if (EditorView.ins is { } view && !view.Shows(border))
        {
            view.ShowEntireMap();
        }
    }
}
