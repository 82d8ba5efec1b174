using EngineApi.Events;
using EngineApi.EventSystems;

namespace EngineApi.UI;

/// <summary>Scrolls from 0 to 1 with a handle, whose length shows how much of the content is visible.</summary>
public class Scrollbar : SlidingControl, IBeginDragHandler
{
    private const float KeyStep = 0.1f;

    /// <summary>The minimum length of the handle in scroll views, as a multiple of its width. On short bars, half of the bar is enough.</summary>
    private const float MinHandleLength = 1.5f;

    private const float PageInterval = 0.15f;

    public enum Direction
    {
        LeftToRight = 0,
        RightToLeft = 1,
        BottomToTop = 2,
        TopToBottom = 3,
    }

    [Serializable]
    public class ScrollEvent : EngineEvent<float>;

    private Direction _direction;
    private float _value;
    private float _size = 0.2f;
    private int _numberOfSteps;
    private PointerEventData? _pagingPointer;
    private double _nextPageTime;

    public Direction direction
    {
        get => _direction;
        set
        {
            _direction = value;
            ShowValue();
        }
    }

    public float value
    {
        get => _numberOfSteps > 1 ? MathF.Round(_value * (_numberOfSteps - 1)) / (_numberOfSteps - 1) : _value;
        set => Set(value);
    }

    /// <summary>The length of the handle as a fraction of the bar.</summary>
    public float size
    {
        get => _size;
        set
        {
            _size = Mathf.Clamp01(value);
            ShowValue();
        }
    }

    /// <summary>From 2 on, the value snaps to this many evenly spaced positions.</summary>
    public int numberOfSteps
    {
        get => _numberOfSteps;
        set
        {
            var before = this.value;
            _numberOfSteps = value;
            NotifyChange(before);
        }
    }

    public ScrollEvent? onValueChanged { get; set; } = new();

    private protected override SlideDirection slideDirection => new((int)_direction);

    private float StepSize => _numberOfSteps > 1 ? 1f / (_numberOfSteps - 1) : KeyStep;

    public override void OnPointerDown(PointerEventData? eventData)
    {
        base.OnPointerDown(eventData);
        // A press beside the handle moves it there page by page.
        if (CanDrag(eventData) && !TryGrabHandle(eventData!))
        {
            (_pagingPointer, _nextPageTime) = (eventData, 0);
        }
    }

    public override void OnPointerUp(PointerEventData? eventData)
    {
        base.OnPointerUp(eventData);
        _pagingPointer = null;
    }

    public virtual void OnBeginDrag(PointerEventData? eventData)
    {
        _pagingPointer = null;
        if (eventData is not null)
        {
            TryGrabHandle(eventData);
        }
    }

    public override void OnDrag(PointerEventData? eventData)
    {
        if (CanDrag(eventData) && GetValueAt(eventData!) is { } position)
        {
            Set(position);
        }
    }

    /// <summary>With <paramref name="includeRectLayouts"/>, the control's rectangles are turned, too: a horizontal bar becomes vertical.</summary>
    public void SetDirection(Direction direction, bool includeRectLayouts)
    {
        var before = slideDirection;
        _direction = direction;
        OnDirectionChanged(before, includeRectLayouts);
    }

    /// <summary>Shows the position of the scroll view, without raising an event.</summary>
    internal void ShowPosition(float position, float visiblePart)
    {
        // However long the list, the handle stays large enough to grab.
        var trackSize = (handleRect?.parent as RectTransform)?.rect.size ?? Vector2.one;
        var minSize = Math.Min(0.5f, MinHandleLength * trackSize[1 - slideDirection.axis] / trackSize[slideDirection.axis]);
        (_value, _size) = (Mathf.Clamp01(position), Mathf.Clamp01(visiblePart < minSize ? minSize : visiblePart));
        ShowValue();
    }

    protected internal override void Update()
    {
        if (_pagingPointer is null || Time.unscaledTime < _nextPageTime || GetValueAt(_pagingPointer) is not { } targetValue)
        {
            return;
        }
        _nextPageTime = Time.unscaledTime + PageInterval;
        Set(MathF.Abs(targetValue - _value) <= _size ? targetValue : _value + MathF.Sign(targetValue - _value) * Math.Max(_size, StepSize));
    }

    protected override void StepBy(int step) => Set(value + step * StepSize);

    protected override void ShowValue()
    {
        if (handleRect is { } handle)
        {
            var start = value * (1 - _size);
            slideDirection.SetRange(handle, start, start + _size);
        }
    }

    /// <summary>The value at which the grabbed point of the handle, or its middle if it wasn't grabbed, is under the pointer.</summary>
    private float? GetValueAt(PointerEventData eventData)
    {
        if (handleRect?.parent is not RectTransform track
            || !RectTransformUtility.ScreenPointToLocalPointInRectangle(track, eventData.position, eventData.pressEventCamera, out var point))
        {
            return null;
        }
        var freeLength = track.rect.size[slideDirection.axis] * (1 - _size);
        point -= track.rect.position + grabOffset;
        return freeLength <= 0 ? null
            : slideDirection.ToFraction(Mathf.Clamp01((point[slideDirection.axis] - track.rect.size[slideDirection.axis] * _size / 2) / freeLength));
    }

    private void Set(float input)
    {
        var before = value;
        _value = float.IsFinite(input) ? Mathf.Clamp01(input) : _value;
        NotifyChange(before);
    }

    private void NotifyChange(float before)
    {
        if (value != before)
        {
            ShowValue();
            onValueChanged?.Invoke(value);
        }
    }
}
