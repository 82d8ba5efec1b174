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
            Show();
        }
    }

    private protected abstract SlideDirection way { get; }

    /// <summary>From the middle of the handle to where it was grabbed, so that it stays under the pointer.</summary>
    private protected Vector2 grip { get; private set; }

    public virtual void Rebuild(CanvasUpdate executing)
    {
        if (executing == CanvasUpdate.Prelayout)
        {
            Show();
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
        var step = eventData is null || !IsActive() || !IsInteractable() ? 0 : way.StepOf(eventData.moveDir);
        if (step == 0 || Next(eventData!.moveDir) is not null)
        {
            base.OnMove(eventData);
        }
        else
        {
            StepBy(step);
        }
    }

    // Arrow keys along the direction change the value, unless a control is named for them.
    public override Selectable? FindSelectableOnLeft() => way.axis == 0 ? Named(navigation.selectOnLeft) : base.FindSelectableOnLeft();

    public override Selectable? FindSelectableOnRight() => way.axis == 0 ? Named(navigation.selectOnRight) : base.FindSelectableOnRight();

    public override Selectable? FindSelectableOnUp() => way.axis == 1 ? Named(navigation.selectOnUp) : base.FindSelectableOnUp();

    public override Selectable? FindSelectableOnDown() => way.axis == 1 ? Named(navigation.selectOnDown) : base.FindSelectableOnDown();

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
        Show();
    }

    /// <summary>Positions the rectangles according to the value.</summary>
    protected abstract void Show();

    /// <summary>Called for an arrow key: 1 towards the end, -1 towards the beginning.</summary>
    protected abstract void StepBy(int step);

    protected bool MayDrag(PointerEventData? eventData) =>
        IsActive() && IsInteractable() && eventData is { button: PointerEventData.InputButton.Left };

    /// <summary>Whether the press was on the handle; stores the <see cref="grip"/>.</summary>
    protected bool TakeHandle(PointerEventData eventData)
    {
        grip = Vector2.zero;
        if (_handleRect == null || !RectTransformUtility.RectangleContainsScreenPoint(_handleRect, eventData.pressPosition, eventData.pressEventCamera))
        {
            return false;
        }
        RectTransformUtility.ScreenPointToLocalPointInRectangle(_handleRect, eventData.pressPosition, eventData.pressEventCamera, out var point);
        grip = point - _handleRect.rect.center;
        return true;
    }

    private protected void Turn(SlideDirection before, bool includeRectLayouts)
    {
        if (includeRectLayouts)
        {
            before.TurnTo(way, (RectTransform)transform);
        }
        Show();
    }

    private Selectable? Named(Selectable? control) => (navigation.mode & Navigation.Mode.Explicit) != 0 && control != null ? control : null;

    Transform? ICanvasElement.transform => transform;
}
