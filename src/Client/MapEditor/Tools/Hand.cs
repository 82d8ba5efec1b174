namespace Client.MapEditor;

/// <summary>Selects, moves and copies pieces.</summary>
internal sealed class Hand(MapEditorInputMgr tools, Grip grip) : IEditorTool
{
    /// <summary>How far beside a piece a click still selects it, as a part of half the visible height.</summary>
    private const float NearMiss = 0.035f;

    /// <summary>The farthest place for a copy, in steps as large as the piece.</summary>
    private const int FarthestCopy = 40;

    public void Press(Vector3 place)
    {
        if ((MapObjectRoot.ins?.Pick(place) ?? FindNear(place)) is not { } touched)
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
        tools.Touch(touched.gameObject);
        grip.Take(touched, place);
    }

    public void Drag(Vector3 place)
    {
        if (EditorSelection.activeGameObject is { } piece)
        {
            grip.Move(piece, place, piece.transform.position.x);
        }
    }

    /// <summary>Puts a copy of a piece beside it and selects the copy.</summary>
    public void Copy(GameObject piece)
    {
        if (MapObjectRoot.ins is { } root && piece.GetComponent<MapObjectBase>() is { } original && !tools.IsExceedMaxObjectCount(piece)
            && WayToRoom(root, original) is var way && root.CreateObjectById(MapObjectRoot.IdOf(piece), piece.transform.parent) is { } copy)
        {
            copy.transform.SetPositionAndRotation(piece.transform.position + way, piece.transform.rotation);
            copy.transform.localScale = piece.transform.localScale;
            root.RefreshAround(copy);
            EditorRuntime.Created([copy]);
            tools.SelectObject(copy);
            EditorView.ins?.Reveal([copy.GetComponent<MapObjectBase>()!.Bounds]);
        }
    }

    /// <summary>The way to the nearest free place beside or above a piece, to the right if there is a choice.</summary>
    private static Vector3 WayToRoom(MapObjectRoot root, MapObjectBase piece)
    {
        var (shape, edges) = (piece.Bounds, EditorEdges.Current);
        var (width, height) = (shape.size.z, Math.Max(1, MathF.Round(shape.size.y)));
        // Slightly smaller, since neighbours touch.
        var others = root.Pieces.Where(other => other.transform.parent == piece.transform.parent && !MapObjectRoot.IsEverywhere(other))
            .Select(static other => new Bounds(other.Bounds.center, other.Bounds.size * 0.9f)).ToArray();
        // The ground that it is sunk in continues beside it, and so does what it hangs from: neither counts as an obstacle.
        var touched = Array.FindAll(others, shape.Intersects);
        var ground = touched.Where(other => other.max.y < shape.center.y).Select(static other => other.max.y).DefaultIfEmpty(float.NegativeInfinity).Max();
        var ceiling = touched.Where(other => other.min.y > shape.center.y).Select(static other => other.min.y).DefaultIfEmpty(float.PositiveInfinity).Min();
        others = Array.FindAll(others, other => other.max.y > ground);
        var beside = Array.FindAll(others, other => other.min.y < ceiling);
        var ways = Enumerable.Range(1, FarthestCopy).SelectMany(steps => (Vector3[])[new(0, 0, -width * steps), new(0, 0, width * steps), new(0, height * steps, 0)]);
        return ways.Where(way => shape.center + way is var place && place.z > edges.Right && place.z < edges.Left && place.y < edges.Up)
            .FirstOrDefault(way => !(way.y > 0 ? others : beside).Any(new Bounds(shape.center + way, shape.size * 0.9f).Intersects), new Vector3(0, 0, -width));
    }

    /// <summary>The nearest piece a little beside a click, since thin ones are hard to hit.</summary>
    private static MapObjectBase? FindNear(Vector3 place) => MapObjectRoot.ins?.Things
        .Where(static thing => thing.gameObject.activeInHierarchy && !MapObjectRoot.IsEverywhere(thing) && MapEditorInputMgr.CanChangeToFingerMode(thing.gameObject))
        .Select(thing => (thing, distance: thing.Shape.DistanceTo(thing.transform, place)))
        .Where(static near => near.distance < EditorView.ins?.Size * NearMiss)
        .OrderBy(static near => near.distance).FirstOrDefault().thing;
}
