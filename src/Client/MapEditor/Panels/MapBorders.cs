using Client.Maps;

namespace Client.MapEditor;

public enum MapBorder
{
    Left,
    Right,
    Up,
    Down,
}

/// <summary>Moves the borders of races and large maps. Maps never become smaller than what the fighters' camera sees, nor larger than a level can be.</summary>
public static class MapBorders
{
    private const float MinSideDistance = 24;
    private const float MinVerticalDistance = 22;

    /// <param name="step">How far outwards.</param>
    public static void Move(MapBorder border, float step)
    {
        var edges = MapEditorStroageData.Edges;
        var (distance, minDistance) = border switch
        {
            MapBorder.Left => (edges.Left, MinSideDistance),
            MapBorder.Right => (-edges.Right, MinSideDistance),
            MapBorder.Up => (edges.Up, MinVerticalDistance),
            _ => (-edges.Down, MinVerticalDistance),
        };
        var newDistance = distance + step;
        if (!float.IsFinite(newDistance) || newDistance < minDistance)
        {
            return;
        }
        var moved = border switch
        {
            MapBorder.Left => edges with { Left = newDistance },
            MapBorder.Right => edges with { Right = -newDistance },
            MapBorder.Up => edges with { Up = newDistance },
            _ => edges with { Down = -newDistance },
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
