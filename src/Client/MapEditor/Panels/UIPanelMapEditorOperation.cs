using Client.Maps;

namespace Client.MapEditor;

/// <summary>Surrounds the selected piece: two handles turn and scale it, two buttons delete and copy it.</summary>
public sealed class UIPanelMapEditorOperation : EditorPanel
{
    /// <summary>The least distance of the handles from the middle of a small piece, in units of the canvas.</summary>
    private const float LeastReach = 46;

    private static readonly string[] s_handles = ["btn_left", "btn_right"];

    private Transform? _piece;
    private HandleDrag? _drag;
    private Action? _endMove;
    private int _dragged;
    private Vector3 _finger;

    public void InitData(Transform piece)
    {
        _piece = piece;
        var component = GameConfig.instance.GetComponentConfig(MapObjectRoot.IdOf(piece.gameObject));
        Show("btn_up", component?.delete_allow == 1);
        Show("btn_down", component?.copy_allow == 1);
        foreach (var handle in s_handles)
        {
            Show(handle, component?.rotate_zoom_allow == 1);
        }
        Place();
    }

    public void OnBeginChildDrag(int index)
    {
        if (_piece == null || EditorView.ins is not { } view || _piece.GetComponent<MapObjectBase>() is not { Bounds: var bounds })
        {
            return;
        }
        _endMove = EditorRuntime.BeginMove(_piece);
        (_dragged, _finger) = (index, PlaceOf(index, view));
        // It turns around its own end, since the handles of a small piece are far from it.
        _drag = new HandleDrag(_piece, PlaceOf(1 - index, view), _finger, bounds.center + new Vector3(0, 0, index == 0 ? -bounds.extents.z : bounds.extents.z));
        Show("btn_up", false);
        Show("btn_down", false);
    }

    /// <param name="screen">Where the pointer is.</param>
    public void OnChildDrag(Vector2 screen)
    {
        if (_piece != null && _drag is { } drag && EditorView.ins is { } view)
        {
            _finger = view.ToMap(screen);
            drag.MoveTo(_piece, _finger, State.EnableAutoGrid);
        }
    }

    public void OnEndChildDrag()
    {
        EndDrag();
        if (_piece != null)
        {
            InitData(_piece);
        }
    }

    protected override void Awake()
    {
        OnClick("btn_up", () => With(Tools.Delete));
        OnClick("btn_down", () => With(Tools.Copy));
        Tools.StrokesEnd += EndDrag;
    }

    /// <summary>Escape, for example, hides the handles while one of them is being dragged.</summary>
    protected override void OnDisable() => EndDrag();

    protected override void OnDestroy() => Tools.StrokesEnd -= EndDrag;

    protected override void LateUpdate() => Place();

    private void EndDrag()
    {
        _drag = null;
        _endMove?.Invoke();
        _endMove = null;
    }

    private void With(Action<GameObject> action)
    {
        if (_piece != null)
        {
            action(_piece.gameObject);
        }
    }

    /// <summary>Follows the piece and the view.</summary>
    private void Place()
    {
        if (_piece == null || EditorView.ins is not { } view || _piece.GetComponent<MapObjectBase>() is not { } thing)
        {
            return;
        }
        var bounds = thing.Bounds;
        var own = (RectTransform)transform;
        var (middle, corner) = (ToPanel(own, view, bounds.center), ToPanel(own, view, bounds.center + new Vector3(0, bounds.extents.y, -bounds.extents.z)));
        var reach = new Vector2(Math.Max(LeastReach, corner.x - middle.x), Math.Max(LeastReach, corner.y - middle.y));
        Put("Image_mask", middle);
        ((RectTransform)transform.Find("Image_mask")!).sizeDelta = 2 * reach;
        Put("btn_up", middle + new Vector2(0, reach.y));
        Put("btn_down", middle - new Vector2(0, reach.y));
        for (var i = 0; i < s_handles.Length; i++)
        {
            Put(s_handles[i], _drag is not { } drag
                ? middle + new Vector2(i == 0 ? -reach.x : reach.x, 0)
                : ToPanel(own, view, i == _dragged ? _finger : drag.Fixed));
        }
    }

    private static Vector2 ToPanel(RectTransform panel, EditorView view, Vector3 place)
    {
        RectTransformUtility.ScreenPointToLocalPointInRectangle(panel, view.ToScreen(place), null, out var local);
        return local;
    }

    private void Put(string child, Vector2 place) => ((RectTransform)transform.Find(child)!).anchoredPosition = place;

    private Vector3 PlaceOf(int handle, EditorView view) => view.ToMap(transform.Find(s_handles[handle])!.position);
}
