/*
 * Keeps a frame of handles and buttons around one piece, placed anew in each LateUpdate from the
 * piece's bounds and the view. InitData chooses the piece and must come first; without a piece,
 * the other methods do nothing to it. A handle drag runs from OnBeginChildDrag through OnChildDrag
 * to OnEndChildDrag, and RotateAndScaleDrag computes the pose from the state at its start. While
 * _drag is set, the handles follow the drag instead of the bounds.
 */
using Client.Maps;

namespace Client.MapEditor;

/// <summary>Surrounds the selected piece: two handles turn and scale it, two buttons delete and copy it.</summary>
public sealed class UIPanelMapEditorOperation : EditorPanel
{
    /// <summary>The minimum distance of the handles from the middle of the piece, in canvas units.</summary>
    private const float MinHandleDistance = 46;

    /// <summary>
    /// The index is the handle's number in a drag: 0 is left, 1 is right, and 1 - index is the
    /// opposite one.
    /// </summary>
    private static readonly string[] s_handles = ["btn_left", "btn_right"];

    private Transform? _piece;
    private RotateAndScaleDrag? _drag;
    /// <summary>
    /// Comes from BeginMove and is called once when the drag ends; null while nothing is being
    /// dragged.
    /// </summary>
    private Action? _recordMove;
    private int _draggedHandle;
    private Vector3 _draggedHandlePosition;

    public void InitData(Transform piece)
    {
        _piece = piece;
        // A piece without a config gets no buttons or handles, since null never equals 1.
        var pieceType = GameConfig.instance.GetComponentConfig(MapObjectRoot.GetPieceTypeId(piece.gameObject));
        Show("btn_up", pieceType?.delete_allow == 1);
        Show("btn_down", pieceType?.copy_allow == 1);
        foreach (var handle in s_handles)
        {
            Show(handle, pieceType?.rotate_zoom_allow == 1);
        }
        UpdatePosition();
    }

    public void OnBeginChildDrag(int index)
    {
        if (_piece == null || EditorView.ins is not { } view || _piece.GetComponent<MapObjectBase>() is not { Bounds: var bounds })
        {
            return;
        }
        // Must run before the first OnChildDrag changes the piece's pose.
        _recordMove = EditorRuntime.BeginMove(_piece);
        (_draggedHandle, _draggedHandlePosition) = (index, GetHandlePosition(index, view));
        // The piece turns around its opposite end, not around the other handle, which is far from a small piece.
        _drag = new RotateAndScaleDrag(
            _piece, GetHandlePosition(1 - index, view), _draggedHandlePosition,
            bounds.center + new Vector3(0, 0, index == 0 ? -bounds.extents.z : bounds.extents.z));
        Show("btn_up", false);
        Show("btn_down", false);
    }

    /// <param name="screen">Where the middle of the dragged handle is now.</param>
    public void OnChildDrag(Vector2 screen)
    {
        if (_piece != null && _drag is { } drag && EditorView.ins is { } view)
        {
            _draggedHandlePosition = view.ToMap(screen);
            drag.RotateAndScale(_piece, _draggedHandlePosition, ToolState.EnableAutoGrid);
        }
    }

    public void OnEndChildDrag()
    {
        // The drag must end first, so that InitData places the handles by the bounds again.
        // InitData also brings back the buttons hidden at the start.
        EndDrag();
        if (_piece != null)
        {
            InitData(_piece);
        }
    }

    protected override void Awake()
    {
        OnClick("btn_up", () => RunOnPiece(Tools.Delete));
        OnClick("btn_down", () => RunOnPiece(Tools.Copy));
        Tools.UndoStepEnded += EndDrag;
    }

    /// <summary>Ends the drag: Escape, for example, can hide the handles meanwhile.</summary>
    protected override void OnDisable() => EndDrag();

    protected override void OnDestroy() => Tools.UndoStepEnded -= EndDrag;

    protected override void LateUpdate() => UpdatePosition();

    /// <summary>
    /// May run several times for one drag, from the handle, the end of an undo step or OnDisable.
    /// Later calls find null and do nothing.
    /// </summary>
    private void EndDrag()
    {
        _drag = null;
        _recordMove?.Invoke();
        _recordMove = null;
    }

    private void RunOnPiece(Action<GameObject> action)
    {
        if (_piece != null)
        {
            action(_piece.gameObject);
        }
    }

    /// <summary>Follows the piece and the view.</summary>
    private void UpdatePosition()
    {
        if (_piece == null || EditorView.ins is not { } view || _piece.GetComponent<MapObjectBase>() is not { } target)
        {
            return;
        }
        var bounds = target.Bounds;
        var panel = (RectTransform)transform;
        // Smaller z lies further right on the panel, so this is the top right corner of the
        // bounds.
        var (middle, corner) = (ToPanel(panel, view, bounds.center), ToPanel(panel, view, bounds.center + new Vector3(0, bounds.extents.y, -bounds.extents.z)));
        // Half the frame's size, at least 46 each way. A corner 30 right of and 80 above the
        // middle gives (46, 80), so the mask becomes 92 by 160.
        var reach = new Vector2(Math.Max(MinHandleDistance, corner.x - middle.x), Math.Max(MinHandleDistance, corner.y - middle.y));
        SetPosition("Image_mask", middle);
        ((RectTransform)transform.Find("Image_mask")!).sizeDelta = 2 * reach;
        SetPosition("btn_up", middle + new Vector2(0, reach.y));
        SetPosition("btn_down", middle - new Vector2(0, reach.y));
        for (var i = 0; i < s_handles.Length; i++)
        {
            // The bounds change as the piece turns, so during a drag the handles use stored map
            // positions: one at the pointer, the other where it began.
            if (_drag is { } drag)
            {
                SetPosition(s_handles[i], ToPanel(panel, view, i == _draggedHandle ? _draggedHandlePosition : drag.FixedHandle));
            }
            else
            {
                SetPosition(s_handles[i], middle + new Vector2(i == 0 ? -reach.x : reach.x, 0));
            }
        }
    }

    private static Vector2 ToPanel(RectTransform panel, EditorView view, Vector3 position)
    {
        RectTransformUtility.ScreenPointToLocalPointInRectangle(panel, view.ToScreen(position), null, out var local);
        return local;
    }

    private void SetPosition(string child, Vector2 position) => ((RectTransform)transform.Find(child)!).anchoredPosition = position;

    /// <summary>
    /// Reads the handle's position as a screen point, so it depends on where UpdatePosition last
    /// put the handle.
    /// </summary>
    private Vector3 GetHandlePosition(int handle, EditorView view) => view.ToMap(transform.Find(s_handles[handle])!.position);
}
