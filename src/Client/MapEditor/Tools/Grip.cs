namespace Client.MapEditor;

/// <summary>Drags pieces and points. They keep their distance from the pointer, and one drag is one undo step.</summary>
internal sealed class Grip
{
    private Vector3 _distance;
    private Action? _endMove;

    public void Take(MapObjectBase thing, Vector3 place) => _distance = thing.transform.position - place;

    public void Move(GameObject thing, Vector3 place, float depth)
    {
        _endMove ??= EditorRuntime.BeginMove(thing.transform);
        thing.transform.position = new Vector3(depth, place.y + _distance.y, place.z + _distance.z);
    }

    /// <summary>Snaps pieces to the grid, but not points.</summary>
    public void End(GameObject? moved)
    {
        if (_endMove is { } end)
        {
            _endMove = null;
            if (MapEditorMgr.ins.EnableAutoGrid && moved != null && moved.GetComponent<MapPoint>() == null)
            {
                MapObjectRoot.ins?.OnEndMoveObject(moved);
            }
            end();
        }
    }
}
