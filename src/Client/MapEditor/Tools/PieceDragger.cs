namespace Client.MapEditor;

/// <summary>Drags pieces and map points, such as start points. They keep their distance from the pointer, and one drag is one undo step.</summary>
internal sealed class PieceDragger
{
    private Vector3 _offset;
    private Action? _recordMove;

    public void Grab(MapObjectBase mapObject, Vector3 pointer) => _offset = mapObject.transform.position - pointer;

    public void Move(GameObject mapObject, Vector3 pointer, float depth)
    {
        _recordMove ??= EditorRuntime.BeginMove(mapObject.transform);
        mapObject.transform.position = new Vector3(depth, pointer.y + _offset.y, pointer.z + _offset.z);
    }

    /// <summary>Ends the drag and records it for undo. With the grid on, pieces snap to it, but map points never do.</summary>
    public void End(GameObject? moved)
    {
        if (_recordMove is { } end)
        {
            _recordMove = null;
            if (MapEditorMgr.ins.EnableAutoGrid && moved != null && moved.GetComponent<MapPoint>() == null)
            {
                MapObjectRoot.ins?.OnEndMoveObject(moved);
            }
            end();
        }
    }
}
