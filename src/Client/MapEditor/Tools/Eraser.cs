namespace Client.MapEditor;

/// <summary>Takes away what it touches. Points can't be erased.</summary>
internal sealed class Eraser(MapEditorInputMgr tools) : IEditorTool
{
    /// <summary>What has gone since it was put down: one step. Null while nobody wipes.</summary>
    private List<GameObject>? _wiped;

    public void Press(Vector3 place)
    {
        _wiped = [];
        Drag(place);
    }

    public void Drag(Vector3 place)
    {
        if (MapObjectRoot.ins?.Pick(place) is { } touched and not MapPoint)
        {
            Delete(touched.gameObject, _wiped ?? []);
        }
    }

    /// <summary>What follows is another step.</summary>
    public void Release() => _wiped = null;

    public void Delete(GameObject piece) => Delete(piece, []);

    private void Delete(GameObject piece, List<GameObject> stroke)
    {
        tools.ClearSelectObject();
        MapObjectRoot.ins?.PlayClickEffect(piece.transform.position);
        EditorRuntime.Delete(piece, stroke);
        MapObjectRoot.ins?.RefreshAround(piece);
    }
}
