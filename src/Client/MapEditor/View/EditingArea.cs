using EngineApi.EventSystems;

namespace Client.MapEditor;

/// <summary>
/// The part of the screen behind all panels where the map is clicked. The left button uses the current tool, the right one erases, the middle
/// one, or space with the left, drags the view, and the wheel zooms.
/// </summary>
public sealed class EditingArea : ScriptBehaviour, IPointerDownHandler, IInitializePotentialDragHandler, IDragHandler, IPointerUpHandler, IScrollHandler
{
    /// <summary>The zoom factor for each notch of the wheel.</summary>
    private const float ZoomPerNotch = 0.88f;

    /// <summary>Fast strokes are interpolated in steps smaller than a cell, so that they leave no gaps.</summary>
    private const float Step = 0.5f;

    /// <summary>Pixels by which the pointer may move during a click.</summary>
    private const float ClickTolerance = 4;

    /// <summary>The button that was pressed first: until it is up, the others do nothing.</summary>
    private PointerEventData? _pressed;

    private Vector2 _lastPosition;
    private bool _dragsView;
    private bool _isClick;

    /// <summary>Whether the stroke has ended while the button is still down, for example by a key. The rest of the drag changes nothing.</summary>
    private bool _hasStrokeEnded;

    private static MapEditorInputMgr Tools => MapEditorInputMgr.ins;

    public void OnPointerDown(PointerEventData eventData)
    {
        if (_pressed is { pointerPress: not null } && _pressed != eventData)
        {
            return;
        }
        _pressed = eventData;
        _lastPosition = eventData.position;
        _isClick = true;
        _hasStrokeEnded = false;
        _dragsView = eventData.button == PointerEventData.InputButton.Middle || Input.GetKey(KeyCode.Space);
        if (_dragsView || EditorView.ins is not { } view)
        {
            return;
        }
        if (eventData.button == PointerEventData.InputButton.Right)
        {
            Tools.StartErasing(view.ToMap(eventData.position));
        }
        else
        {
            Tools.Press(view.ToMap(eventData.position));
            // If the select tool has touched nothing that it can move, it drags the view.
            _dragsView = MapEditorMgr.ins.touchBehaviour == TouchBehaviour.Select && EditorSelection.activeGameObject is null
                && Tools.CurrentSelectObject?.GetComponent<MapPoint>() == null;
        }
    }

    /// <summary>
    /// Reports drags from the first pixel: the view follows at once, and a stroke that is longer than a click begins where the button was pressed.
    /// </summary>
    public void OnInitializePotentialDrag(PointerEventData eventData) => eventData.useDragThreshold = false;

    public void OnDrag(PointerEventData eventData)
    {
        if (eventData != _pressed)
        {
            return;
        }
        _isClick &= !_dragsView && (eventData.position - eventData.pressPosition).magnitude < ClickTolerance;
        if (_isClick || EditorView.ins is not { } view)
        {
            return;
        }
        var (from, to) = (view.ToMap(_lastPosition), view.ToMap(eventData.position));
        _lastPosition = eventData.position;
        if (_dragsView)
        {
            view.Move(from - to);
            return;
        }
        if (_hasStrokeEnded)
        {
            return;
        }
        var steps = Math.Max(1, (int)MathF.Ceiling((to - from).magnitude / Step));
        for (var i = 1; i <= steps; i++)
        {
            var position = Vector3.Lerp(from, to, (float)i / steps);
            if (eventData.button == PointerEventData.InputButton.Right)
            {
                Tools.UpdateWithDelete(position);
            }
            else
            {
                Tools.Drag(position);
            }
        }
    }

    public void OnPointerUp(PointerEventData eventData)
    {
        if (eventData == _pressed)
        {
            (_pressed, _dragsView) = (null, false);
            Tools.Release();
        }
    }

    public void OnScroll(PointerEventData eventData) => EditorView.ins?.Zoom(eventData.position, MathF.Pow(ZoomPerNotch, eventData.scrollDelta.y));

    protected override void Start()
    {
        // Pointer events come from the event system of the game's UI.
        Ui.UIMgr.EnsureInstance();
        Tools.UndoStepEnded += EndStroke;
    }

    protected override void Update() => Tools.OnUpdate();

    protected override void OnDestroy() => Tools.UndoStepEnded -= EndStroke;

    private void EndStroke() => _hasStrokeEnded = true;
}
