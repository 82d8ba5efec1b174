namespace Client.MapEditor;

/// <summary>Selects, moves and copies pieces.</summary>
internal sealed class SelectTool(MapEditorInputMgr tools, PieceDragger pieceDragger) : IEditorTool
{
    /// <summary>The distance from a piece at which a click still selects it, as a fraction of half the visible height.</summary>
    private const float ClickTolerance = 0.035f;

    /// <summary>The maximum distance of a copy, in multiples of the piece's size.</summary>
    private const int MaxCopySteps = 40;

    public void Press(Vector3 position)
    {
        if ((MapObjectRoot.ins?.Pick(position) ?? FindNearest(position)) is not { } touched)
        {
            tools.ClearSelectObject();
            return;
        }
        if (MapEditorInputMgr.CanChangeToFingerMode(touched.gameObject))
        {
            tools.SelectObject(touched.gameObject);
        }
        else
        {
            tools.ClearSelectObject();
        }
        // Start and weapon points can't be selected, but they can be dragged.
        tools.SetTouched(touched.gameObject);
        pieceDragger.Grab(touched, position);
    }

    public void Drag(Vector3 position)
    {
        if (EditorSelection.activeGameObject is { } piece)
        {
            pieceDragger.Move(piece, position, piece.transform.position.x);
        }
    }

    /// <summary>Puts a copy of a piece beside or above it and selects the copy.</summary>
    public void Copy(GameObject piece)
    {
        if (MapObjectRoot.ins is { } root && piece.GetComponent<MapObjectBase>() is { } original && !tools.IsExceedMaxObjectCount(piece)
            && FindFreeOffset(root, original) is var offset
                && root.CreateObjectById(MapObjectRoot.GetPieceTypeId(piece), piece.transform.parent) is { } copy)
        {
            copy.transform.SetPositionAndRotation(piece.transform.position + offset, piece.transform.rotation);
            copy.transform.localScale = piece.transform.localScale;
            copy.GetComponent<MapObjectBase>()!.Stored = original.Stored;
            root.RefreshAround(copy);
            EditorRuntime.RecordCreation([copy]);
            tools.SelectObject(copy);
            EditorView.ins?.ScrollTo([copy.GetComponent<MapObjectBase>()!.Bounds]);
        }
    }

    /// <summary>The offset to the nearest free position beside or above a piece, preferably to the right. If none is free: directly to the right.</summary>
    private static Vector3 FindFreeOffset(MapObjectRoot root, MapObjectBase piece)
    {
        var (bounds, edges) = (piece.Bounds, EditorEdges.PartVisibleInMatch);
        var (width, height) = (bounds.size.z, Math.Max(1, MathF.Round(bounds.size.y)));
        // Slightly smaller, since neighbors touch.
        var others = root.Pieces.Where(other => other.transform.parent == piece.transform.parent && !MapObjectRoot.FillsView(other))
            .Select(static other => new Bounds(other.Bounds.center, other.Bounds.size * 0.9f)).ToArray();
        // The ground that the piece is sunk in continues beside it, and so does what the piece hangs from: neither counts as an obstacle.
        var overlaps = Array.FindAll(others, bounds.Intersects);
        var ground = overlaps.Where(other => other.max.y < bounds.center.y).Select(static other => other.max.y).DefaultIfEmpty(float.NegativeInfinity).Max();
        var ceiling = overlaps.Where(other => other.min.y > bounds.center.y).Select(static other => other.min.y).DefaultIfEmpty(float.PositiveInfinity).Min();
        others = Array.FindAll(others, other => other.max.y > ground);
        var beside = Array.FindAll(others, other => other.min.y < ceiling);
        var offsets = Enumerable.Range(1, MaxCopySteps)
            .SelectMany(steps => (Vector3[])[new(0, 0, -width * steps), new(0, 0, width * steps), new(0, height * steps, 0)]);
        return offsets.FirstOrDefault(offset => IsInLevel(bounds.center + offset) && IsFree(offset), new Vector3(0, 0, -width));

        bool IsInLevel(Vector3 position) => position.z > edges.Right && position.z < edges.Left && position.y < edges.Up;

        bool IsFree(Vector3 offset) =>
            !(offset.y > 0 ? others : beside).Any(new Bounds(bounds.center + offset, bounds.size * 0.9f).Intersects);
    }

    /// <summary>The nearest piece a little beside a click, since thin ones are hard to hit.</summary>
    private static MapObjectBase? FindNearest(Vector3 position) => MapObjectRoot.ins?.Objects
        .Where(static mapObject =>
            mapObject.gameObject.activeInHierarchy && !MapObjectRoot.FillsView(mapObject) && MapEditorInputMgr.CanChangeToFingerMode(mapObject.gameObject))
        .Select(mapObject => (mapObject, distance: mapObject.Shape.DistanceTo(mapObject.transform, position)))
        .Where(static near => near.distance < EditorView.ins?.Size * ClickTolerance)
        .OrderBy(static near => near.distance).FirstOrDefault().mapObject;
}
