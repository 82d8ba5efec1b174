using EngineApi.Events;
using EngineApi.EventSystems;

namespace EngineApi.UI;

/// <summary>Scrolls from 0 to 1 with a handle, whose length shows how much of the content is visible.</summary>
public class Scrollbar : SlidingControl, IBeginDragHandler
{
    private const float KeyStep = 0.1f;

    /// <summary>The least length of the handle, as a multiple of its width.</summary>
    private const float LeastLength = 1.5f;

    private const float PagePause = 0.15f;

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
    private PointerEventData? _paging;
    private double _nextPage;

    public Direction direction
    {
        get => _direction;
        set
        {
            _direction = value;
            Show();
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
            Show();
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
            TellChange(before);
        }
    }

    public ScrollEvent? onValueChanged { get; set; } = new();

    private protected override SlideDirection way => new((int)_direction);

    private float StepSize => _numberOfSteps > 1 ? 1f / (_numberOfSteps - 1) : KeyStep;

    public override void OnPointerDown(PointerEventData? eventData)
    {
        base.OnPointerDown(eventData);
        // A press beside the handle moves it there page by page.
        if (MayDrag(eventData) && !TakeHandle(eventData!))
        {
            (_paging, _nextPage) = (eventData, 0);
        }
    }

    public override void OnPointerUp(PointerEventData? eventData)
    {
        base.OnPointerUp(eventData);
        _paging = null;
    }

    public virtual void OnBeginDrag(PointerEventData? eventData)
    {
        _paging = null;
        if (eventData is not null)
        {
            TakeHandle(eventData);
        }
    }

    public override void OnDrag(PointerEventData? eventData)
    {
        if (MayDrag(eventData) && PlaceOf(eventData!) is { } place)
        {
            Set(place);
        }
    }

    /// <summary>If layouts are included, the control is turned, too: a horizontal one becomes vertical.</summary>
    public void SetDirection(Direction direction, bool includeRectLayouts)
    {
        var before = way;
        _direction = direction;
        Turn(before, includeRectLayouts);
    }

    /// <summary>Sets the position without raising an event, for the scroll view that reports it.</summary>
    internal void Follow(float place, float part)
    {
        // However long the list, the handle stays large enough to grab.
        var room = (handleRect?.parent as RectTransform)?.rect.size ?? Vector2.one;
        var least = Math.Min(0.5f, LeastLength * room[1 - way.axis] / room[way.axis]);
        (_value, _size) = (Mathf.Clamp01(place), Mathf.Clamp01(part < least ? least : part));
        Show();
    }

    protected internal override void Update()
    {
        if (_paging is null || Time.unscaledTime < _nextPage || PlaceOf(_paging) is not { } goal)
        {
            return;
        }
        _nextPage = Time.unscaledTime + PagePause;
        Set(MathF.Abs(goal - _value) <= _size ? goal : _value + MathF.Sign(goal - _value) * Math.Max(_size, StepSize));
    }

    protected override void StepBy(int step) => Set(value + step * StepSize);

    protected override void Show()
    {
        if (handleRect is { } handle)
        {
            var start = value * (1 - _size);
            way.Place(handle, start, start + _size);
        }
    }

    /// <summary>The value at which the middle of the handle is under the pointer.</summary>
    private float? PlaceOf(PointerEventData eventData)
    {
        if (handleRect?.parent is not RectTransform track
            || !RectTransformUtility.ScreenPointToLocalPointInRectangle(track, eventData.position, eventData.pressEventCamera, out var point))
        {
            return null;
        }
        var room = track.rect.size[way.axis] * (1 - _size);
        point -= track.rect.position + grip;
        return room <= 0 ? null : way.Along(Mathf.Clamp01((point[way.axis] - track.rect.size[way.axis] * _size / 2) / room));
    }

    private void Set(float input)
    {
        var before = value;
        _value = float.IsFinite(input) ? Mathf.Clamp01(input) : _value;
        TellChange(before);
    }

    private void TellChange(float before)
    {
        if (value != before)
        {
            Show();
            onValueChanged?.Invoke(value);
        }
    }
}
