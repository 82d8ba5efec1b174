using EngineApi.EventSystems;

namespace EngineApi.UI;

/// <summary>The base of sliders and scroll bars: a handle that moves along one direction, also by arrow keys.</summary>
public abstract class SlidingControl : Selectable, IDragHandler, IInitializePotentialDragHandler, ICanvasElement
{
    private RectTransform? _handleRect;

    /// <summary>Moves along its parent.</summary>
    public RectTransform? handleRect
    {
        get => _handleRect == null ? null : _handleRect;
        set
        {
            _handleRect = value;
            ShowValue();
        }
    }

    private protected abstract SlideDirection slideDirection { get; }

    /// <summary>From the middle of the handle to where it was grabbed, so that it stays under the pointer.</summary>
    private protected Vector2 grabOffset { get; private set; }

    public virtual void Rebuild(CanvasUpdate stage)
    {
        if (stage == CanvasUpdate.Prelayout)
        {
            ShowValue();
        }
    }

    public virtual void LayoutComplete()
    {
    }

    public virtual void GraphicUpdateComplete()
    {
    }

    public abstract void OnDrag(PointerEventData? eventData);

    public override void OnMove(AxisEventData? eventData)
    {
        var step = eventData is null || !IsActive() || !IsInteractable() ? 0 : slideDirection.GetStep(eventData.moveDir);
        if (step == 0 || FindNext(eventData!.moveDir) is not null)
        {
            base.OnMove(eventData);
        }
        else
        {
            StepBy(step);
        }
    }

    // Arrow keys along the direction change the value, unless the navigation names a control for them.
    public override Selectable? FindSelectableOnLeft() => slideDirection.axis == 0 ? GetExplicitTarget(navigation.selectOnLeft) : base.FindSelectableOnLeft();

    public override Selectable? FindSelectableOnRight() =>
        slideDirection.axis == 0 ? GetExplicitTarget(navigation.selectOnRight) : base.FindSelectableOnRight();

    public override Selectable? FindSelectableOnUp() => slideDirection.axis == 1 ? GetExplicitTarget(navigation.selectOnUp) : base.FindSelectableOnUp();

    public override Selectable? FindSelectableOnDown() => slideDirection.axis == 1 ? GetExplicitTarget(navigation.selectOnDown) : base.FindSelectableOnDown();

    public virtual void OnInitializePotentialDrag(PointerEventData? eventData)
    {
        if (eventData is not null)
        {
            eventData.useDragThreshold = false;
        }
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        ShowValue();
    }

    /// <summary>Positions the rectangles according to the value.</summary>
    protected abstract void ShowValue();

    /// <summary>Called for an arrow key: 1 toward the end, -1 toward the beginning.</summary>
    protected abstract void StepBy(int step);

    protected bool CanDrag(PointerEventData? eventData) =>
        IsActive() && IsInteractable() && eventData is { button: PointerEventData.InputButton.Left };

    /// <summary>Whether the press was on the handle; stores the <see cref="grabOffset"/>.</summary>
    protected bool TryGrabHandle(PointerEventData eventData)
    {
        grabOffset = Vector2.zero;
        if (_handleRect == null || !RectTransformUtility.RectangleContainsScreenPoint(_handleRect, eventData.pressPosition, eventData.pressEventCamera))
        {
            return false;
        }
        RectTransformUtility.ScreenPointToLocalPointInRectangle(_handleRect, eventData.pressPosition, eventData.pressEventCamera, out var point);
        grabOffset = point - _handleRect.rect.center;
        return true;
    }

    private protected void OnDirectionChanged(SlideDirection previousDirection, bool includeRectLayouts)
    {
        if (includeRectLayouts)
        {
            previousDirection.TurnLayoutTo(slideDirection, (RectTransform)transform);
        }
        ShowValue();
    }

    private Selectable? GetExplicitTarget(Selectable? control) => (navigation.mode & Navigation.Mode.Explicit) != 0 && control != null ? control : null;

    Transform? ICanvasElement.transform => transform;
}
