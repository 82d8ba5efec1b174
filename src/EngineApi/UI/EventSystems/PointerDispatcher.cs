namespace EngineApi.EventSystems;

/// <summary>Tracks one pointer and sends its events to the objects under it.</summary>
internal sealed class PointerDispatcher(EventSystem eventSystem, int pointerId, PointerEventData.InputButton button)
{
    internal const float DoubleClickTime = 0.3f;

    /// <summary>The seconds that players need to react: a press that follows sooner can't be meant for something that has only just appeared.</summary>
    private const float MinReactionTime = 0.4f;

    /// <summary>Players who go on clicking for this many seconds have seen what has appeared, and mean it.</summary>
    private const float MaxIgnoredPressTime = 1;

    private readonly List<RaycastResult> _hits = [];
    private readonly List<GameObject> _hoveredBuffer = [];
    private bool _hasPosition;
    private float _scaleBeforePress;

    /// <summary>Quick presses at one position, all meant for the same object.</summary>
    private readonly RapidPresses _rapidPresses = new(MinReactionTime);
    private GameObject? _pressTarget;

    public PointerEventData data { get; } = new(eventSystem) { pointerId = pointerId, button = button };

    /// <summary>Moves the pointer and finds the objects under it.</summary>
    public void Move(Vector2 position)
    {
        data.Reset();
        data.delta = _hasPosition ? position - data.position : Vector2.zero;
        data.position = position;
        _hasPosition = true;
        eventSystem.RaycastAll(data, _hits);
        data.pointerCurrentRaycast = _hits.Count > 0 ? _hits[0] : default;
        _hits.Clear();
    }

    /// <summary>Copies the position of another pointer of the same device.</summary>
    public void CopyPosition(PointerDispatcher other)
    {
        data.Reset();
        (data.delta, data.position, data.pointerCurrentRaycast) = (other.data.delta, other.data.position, other.data.pointerCurrentRaycast);
    }

    /// <summary>Sends exit and enter events; common parents of the old and the new object get none.</summary>
    public void Hover(GameObject? target)
    {
        if (ReferenceEquals(data.pointerEnter, target) && (target is null || target != null))
        {
            return;
        }
        data.pointerEnter = target;
        _hoveredBuffer.AddRange(data.hovered);
        foreach (var hoveredObject in _hoveredBuffer)
        {
            if (hoveredObject == null || target == null || !target.transform.IsChildOf(hoveredObject.transform))
            {
                data.hovered.Remove(hoveredObject!);
                ExecuteEvents.Execute(hoveredObject, data, ExecuteEvents.pointerExitHandler);
            }
        }
        _hoveredBuffer.Clear();
        for (var at = target == null ? null : target.transform; at is not null && !data.hovered.Contains(at.gameObject); at = at.parent)
        {
            _hoveredBuffer.Add(at.gameObject);
        }
        data.hovered.InsertRange(0, _hoveredBuffer);
        foreach (var hoveredObject in _hoveredBuffer)
        {
            ExecuteEvents.Execute(hoveredObject, data, ExecuteEvents.pointerEnterHandler);
        }
        _hoveredBuffer.Clear();
    }

    public void Press()
    {
        var target = data.pointerCurrentRaycast.gameObject;
        if (CheckAccidentalPress(target))
        {
            return;
        }
        data.eligibleForClick = true;
        data.dragging = false;
        data.useDragThreshold = true;
        data.pressPosition = data.position;
        data.pointerPressRaycast = data.pointerCurrentRaycast;

        // A press outside the selected control deselects it.
        if (eventSystem.currentSelectedGameObject is { } selected && ExecuteEvents.GetEventHandler<ISelectHandler>(target) != selected)
        {
            eventSystem.SetSelectedGameObject(null, data);
        }

        var pressed = ExecuteEvents.ExecuteHierarchy(target, data, ExecuteEvents.pointerDownHandler)
            ?? ExecuteEvents.GetEventHandler<IPointerClickHandler>(target);
        var isRepeatedClick = pressed is not null && pressed == data.lastPress && Time.unscaledTime - data.clickTime < DoubleClickTime;
        data.clickCount = isRepeatedClick ? data.clickCount + 1 : 1;
        data.clickTime = Time.unscaledTime;
        data.pointerPress = pressed;
        data.rawPointerPress = target;
        _scaleBeforePress = pressed.Alive()?.transform.localScale.x ?? 1;
        data.pointerDrag = ExecuteEvents.GetEventHandler<IDragHandler>(target);
        ExecuteEvents.Execute(data.pointerDrag, data, ExecuteEvents.initializePotentialDrag);
    }

    public void Drag()
    {
        if (data.pointerDrag == null || !data.IsPointerMoving())
        {
            return;
        }
        if (!data.dragging && ShouldStartDrag())
        {
            ExecuteEvents.Execute(data.pointerDrag, data, ExecuteEvents.beginDragHandler);
            data.dragging = true;
            // Players who drag a list repeatedly mean each of their presses.
            _rapidPresses.SetTimeLimit(0);
        }
        if (!data.dragging)
        {
            return;
        }
        // Dragging a list cancels the click on a button in it.
        if (data.pointerPress != data.pointerDrag)
        {
            ExecuteEvents.Execute(data.pointerPress, data, ExecuteEvents.pointerUpHandler);
            data.eligibleForClick = false;
            data.pointerPress = null;
            data.rawPointerPress = null;
        }
        ExecuteEvents.Execute(data.pointerDrag, data, ExecuteEvents.dragHandler);
    }

    public void Release()
    {
        var target = data.pointerCurrentRaycast.gameObject;
        ExecuteEvents.Execute(data.pointerPress, data, ExecuteEvents.pointerUpHandler);
        if (data.eligibleForClick && data.pointerPress != null
            && (ExecuteEvents.GetEventHandler<IPointerClickHandler>(target) == data.pointerPress || IsOverShrunkButton(data.pointerPress)))
        {
            ExecuteEvents.Execute(data.pointerPress, data, ExecuteEvents.pointerClickHandler);
        }
        else if (data.dragging && data.pointerDrag != null)
        {
            ExecuteEvents.ExecuteHierarchy(target, data, ExecuteEvents.dropHandler);
        }
        data.eligibleForClick = false;
        data.pointerPress = null;
        data.rawPointerPress = null;
        if (data.dragging)
        {
            ExecuteEvents.Execute(data.pointerDrag, data, ExecuteEvents.endDragHandler);
        }
        data.dragging = false;
        data.pointerDrag = null;
    }

    public void Scroll(Vector2 amount)
    {
        data.scrollDelta = amount;
        if (data.IsScrolling())
        {
            ExecuteEvents.ExecuteHierarchy(data.pointerCurrentRaycast.gameObject, data, ExecuteEvents.scrollHandler);
        }
    }

    /// <summary>
    /// Whether the press is meant for something that was there before: the second press of a double click must not answer a question that the first has
    /// opened, or reach the next scene. Call this once for each press, since it also stores the press.
    /// </summary>
    private bool CheckAccidentalPress(GameObject? target)
    {
        var handler = ExecuteEvents.GetEventHandler<IPointerDownHandler>(target) ?? ExecuteEvents.GetEventHandler<IPointerClickHandler>(target);
        var isRapid = _rapidPresses.isActive && !HasMovedFromPressPoint();
        _rapidPresses.Add();
        if (isRapid && !ReferenceEquals(handler, _pressTarget) && !WasReplacedBy(handler))
        {
            return true;
        }
        _pressTarget = handler;
        _rapidPresses.SetTimeLimit(MaxIgnoredPressTime);
        return false;
    }

    /// <summary>If one button has replaced another, the press is meant for the new one.</summary>
    private bool WasReplacedBy(GameObject? handler) =>
        _pressTarget.Alive() is { activeSelf: false } previous && previous.transform.parent == handler?.transform.parent;

    /// <summary>Buttons shrink while pressed: a pointer at the edge is outside then, but still means the button.</summary>
    private bool IsOverShrunkButton(GameObject pressed) =>
        pressed.transform is RectTransform buttonRect
        && RectTransformUtility.ScreenPointToLocalPointInRectangle(buttonRect, data.position, data.pressEventCamera, out var position)
        && !buttonRect.rect.Contains(position)
            && buttonRect.rect.Contains(Vector2.LerpUnclamped(buttonRect.rect.center, position, buttonRect.localScale.x / _scaleBeforePress));

    private bool ShouldStartDrag() => !data.useDragThreshold || HasMovedFromPressPoint();

    private bool HasMovedFromPressPoint() =>
        (data.position - data.pressPosition).sqrMagnitude >= eventSystem.pixelDragThreshold * eventSystem.pixelDragThreshold;
}
