namespace Client.MapEditor;

/// <summary>Selects pieces, moves them and makes others like them.</summary>
internal sealed class Hand(MapEditorInputMgr tools, Grip grip) : IEditorTool
{
    /// <summary>So far beside a thing the hand still takes it, as a part of half the height that can be seen.</summary>
    private const float NearMiss = 0.035f;

    private static readonly Vector3[] s_beside = [Vector3.up, Vector3.down, Vector3.forward, Vector3.back];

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

    /// <summary>Puts another one of a piece beside it and selects that.</summary>
    public void Copy(GameObject piece)
    {
        if (MapObjectRoot.ins is { } root && piece.GetComponent<MapObjectBase>() is { } original && !tools.IsExceedMaxObjectCount(piece)
            && root.CreateObjectById(MapObjectRoot.IdOf(piece), piece.transform.parent) is { } copy)
        {
            var way = new Vector3(0, 0, -Math.Max(1, MathF.Round(original.Bounds.size.z)));
            copy.transform.SetPositionAndRotation(piece.transform.position + way, piece.transform.rotation);
            copy.transform.localScale = piece.transform.localScale;
            root.RefreshAround(copy);
            EditorRuntime.Created([copy]);
            tools.SelectObject(copy);
        }
    }

    /// <summary>Thin things are hard to hit: what the hand can take may also lie a little beside it.</summary>
    private static MapObjectBase? FindNear(Vector3 place) => EditorView.ins is not { } view ? null : s_beside
        .Select(way => MapObjectRoot.ins?.Pick(place + way * view.Size * NearMiss))
        .FirstOrDefault(static near => near is not null && MapEditorInputMgr.CanChangeToFingerMode(near.gameObject));
}
