using Client.Maps;

namespace Client.MapEditor;

public enum LevelEdge
{
    Left,
    Right,
    Up,
    Down,
}

/// <summary>Moves the edges of races and large maps. Maps never become smaller than what the fighters' camera sees, nor larger than a level can be.</summary>
public static class MapResizer
{
    private const float MinSideDistance = 24;
    private const float MinVerticalDistance = 22;

    /// <param name="step">How far outwards.</param>
    public static void MoveEdge(LevelEdge edge, float step)
    {
        var edges = MapEditorStroageData.Edges;
        var (distance, minDistance) = edge switch
        {
            LevelEdge.Left => (edges.Left, MinSideDistance),
            LevelEdge.Right => (-edges.Right, MinSideDistance),
            LevelEdge.Up => (edges.Up, MinVerticalDistance),
            _ => (-edges.Down, MinVerticalDistance),
        };
        var newDistance = distance + step;
        if (!float.IsFinite(newDistance) || newDistance < minDistance)
        {
            return;
        }
        var moved = edge switch
        {
            LevelEdge.Left => edges with { Left = newDistance },
            LevelEdge.Right => edges with { Right = -newDistance },
            LevelEdge.Up => edges with { Up = newDistance },
            _ => edges with { Down = -newDistance },
        };
        if (moved != MapValidator.Clamp(moved))
        {
            return;
        }
        EditorRuntime.MoveEdges(moved);
        // Shows the edge that has moved.
        if (EditorView.ins is { } view && !view.Shows(edge))
        {
            view.ShowEntireMap();
        }
    }
}
