namespace Client.MapEditor;

/// <summary>Removes the pieces that it touches, except for start points and other labeled points.</summary>
internal sealed class Eraser(MapEditorInputMgr tools) : IEditorTool
{
    /// <summary>The pieces erased since the button was pressed, which are one undo step. Null while nothing is being erased.</summary>
    private List<GameObject>? _erased;

    public void Press(Vector3 position)
    {
        _erased = [];
        Drag(position);
    }

    public void Drag(Vector3 position)
    {
        if (MapObjectRoot.ins?.Pick(position) is { } touched and not MapPoint)
        {
            Delete(touched.gameObject, _erased ?? []);
        }
    }

    /// <summary>Ends the undo step.</summary>
    public void Release() => _erased = null;

    public void Delete(GameObject piece) => Delete(piece, []);

    private void Delete(GameObject piece, List<GameObject> stroke)
    {
        tools.ClearSelectObject();
        MapObjectRoot.ins?.PlayClickEffect(piece.transform.position);
        EditorRuntime.Delete(piece, stroke);
        MapObjectRoot.ins?.RefreshAround(piece);
    }
}
