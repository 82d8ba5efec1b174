namespace EngineApi.EventSystems;

/// <summary>Tracks one pointer and sends its events to the objects under it.</summary>
internal sealed class PointerDispatcher(EventSystem eventSystem, int pointerId, PointerEventData.InputButton button)
{
    internal const float DoubleClickTime = 0.3f;

    /// <summary>Players who press again sooner than this can't have seen what has appeared in between.</summary>
    private const float ReactionTime = 0.4f;

    /// <summary>Players who are still pressing after this have seen it, and mean it.</summary>
    private const float LongestSurprise = 1;

    private readonly List<RaycastResult> _hits = [];
    private readonly List<GameObject> _changed = [];
    private bool _hasPlace;
    private float _scaleWhenPressed;

    /// <summary>Quick presses at one place, all meant for the same object.</summary>
    private readonly RapidPresses _presses = new(ReactionTime);
    private GameObject? _meant;

    public PointerEventData data { get; } = new(eventSystem) { pointerId = pointerId, button = button };

    /// <summary>Moves the pointer and finds the objects under it.</summary>
    public void Move(Vector2 place)
    {
        data.Reset();
        data.delta = _hasPlace ? place - data.position : Vector2.zero;
        data.position = place;
        _hasPlace = true;
        eventSystem.RaycastAll(data, _hits);
        data.pointerCurrentRaycast = _hits.Count > 0 ? _hits[0] : default;
        _hits.Clear();
    }

    /// <summary>Copies the position of another pointer of the same device.</summary>
    public void MoveWith(PointerDispatcher other)
    {
        data.Reset();
        (data.delta, data.position, data.pointerCurrentRaycast) = (other.data.delta, other.data.position, other.data.pointerCurrentRaycast);
    }

    /// <summary>Sends exit and enter events; common parents of the old and the new object get none.</summary>
    public void Hover(GameObject? over)
    {
        if (ReferenceEquals(data.pointerEnter, over) && (over is null || over != null))
        {
            return;
        }
        data.pointerEnter = over;
        _changed.AddRange(data.hovered);
        foreach (var member in _changed)
        {
            if (member == null || over == null || !over.transform.IsChildOf(member.transform))
            {
                data.hovered.Remove(member!);
                ExecuteEvents.Execute(member, data, ExecuteEvents.pointerExitHandler);
            }
        }
        _changed.Clear();
        for (var at = over == null ? null : over.transform; at is not null && !data.hovered.Contains(at.gameObject); at = at.parent)
        {
            _changed.Add(at.gameObject);
        }
        data.hovered.InsertRange(0, _changed);
        foreach (var member in _changed)
        {
            ExecuteEvents.Execute(member, data, ExecuteEvents.pointerEnterHandler);
        }
        _changed.Clear();
    }

    public void Press()
    {
        var target = data.pointerCurrentRaycast.gameObject;
        if (IsMeantForAnother(target))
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
        var again = pressed is not null && pressed == data.lastPress && Time.unscaledTime - data.clickTime < DoubleClickTime;
        data.clickCount = again ? data.clickCount + 1 : 1;
        data.clickTime = Time.unscaledTime;
        data.pointerPress = pressed;
        data.rawPointerPress = target;
        _scaleWhenPressed = pressed.Alive()?.transform.localScale.x ?? 1;
        data.pointerDrag = ExecuteEvents.GetEventHandler<IDragHandler>(target);
        ExecuteEvents.Execute(data.pointerDrag, data, ExecuteEvents.initializePotentialDrag);
    }

    public void Drag()
    {
        if (data.pointerDrag == null || !data.IsPointerMoving())
        {
            return;
        }
        if (!data.dragging && IsFarEnough())
        {
            ExecuteEvents.Execute(data.pointerDrag, data, ExecuteEvents.beginDragHandler);
            data.dragging = true;
            // Players who drag a list again and again mean whatever they press then.
            _presses.EndWithin(0);
        }
        if (!data.dragging)
        {
            return;
        }
        // An object that is dragged isn't clicked as well.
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
            && (ExecuteEvents.GetEventHandler<IPointerClickHandler>(target) == data.pointerPress || HasShrunkAway(data.pointerPress)))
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

    /// <summary>Keeps the second press of a double click from answering a question that the first has opened, or reaching the next scene.</summary>
    private bool IsMeantForAnother(GameObject? target)
    {
        var taker = ExecuteEvents.GetEventHandler<IPointerDownHandler>(target) ?? ExecuteEvents.GetEventHandler<IPointerClickHandler>(target);
        var goesOn = _presses.goesOn && !IsAway();
        _presses.Add();
        if (goesOn && !ReferenceEquals(taker, _meant) && !HasGivenWayTo(taker))
        {
            return true;
        }
        _meant = taker;
        _presses.EndWithin(LongestSurprise);
        return false;
    }

    /// <summary>If one button has replaced another, the press is meant for the new one.</summary>
    private bool HasGivenWayTo(GameObject? taker) => _meant.Alive() is { activeSelf: false } gone && gone.transform.parent == taker?.transform.parent;

    /// <summary>Buttons shrink while pressed: a pointer at the edge is outside then, but still means the button.</summary>
    private bool HasShrunkAway(GameObject pressed) =>
        pressed.transform is RectTransform key
        && RectTransformUtility.ScreenPointToLocalPointInRectangle(key, data.position, data.pressEventCamera, out var place)
        && !key.rect.Contains(place) && key.rect.Contains(Vector2.LerpUnclamped(key.rect.center, place, key.localScale.x / _scaleWhenPressed));

    private bool IsFarEnough() => !data.useDragThreshold || IsAway();

    private bool IsAway() =>
        (data.position - data.pressPosition).sqrMagnitude >= eventSystem.pixelDragThreshold * eventSystem.pixelDragThreshold;
}
