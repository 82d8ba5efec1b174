/*
 * Keeps a number between two limits and places a fill and a handle to match. Scripts, arrow keys
 * and the pointer all lead to Set, which limits and rounds the input, stores it, moves the
 * rectangles and raises the event, in that order. Pointer positions become a fraction of the track
 * first, then a value through normalizedValue. Changing a limit or the rounding sends the stored
 * value through Set again, so this can raise the event too.
 */
using EngineApi.Events;
using EngineApi.EventSystems;

namespace EngineApi.UI;

/// <summary>Sets a value between two limits with a handle, and shows it by a filled part.</summary>
public class Slider : SlidingControl
{
    private const float KeyStepCount = 10;

    public enum Direction
    {
        /// <summary>
        /// SlideDirection reads these numbers: 2 and 3 are vertical, 1 and 3 are reversed.
        /// </summary>
        LeftToRight = 0,
        RightToLeft = 1,
        BottomToTop = 2,
        TopToBottom = 3,
    }

    [Serializable]
    public class SliderEvent : EngineEvent<float>;

    private RectTransform? _fillRect;
    private Direction _direction;
    private float _minValue;
    private float _maxValue = 1;
    private bool _wholeNumbers;
    private float _value;

    /// <summary>Covers its parent from the beginning to the value; for a filled image, the fill amount is set instead.</summary>
    public RectTransform? fillRect
    {
        // The ?? operator looks only at the reference, so a rectangle that merely compares equal
        // to null becomes a real null here.
        get => _fillRect == null ? null : _fillRect;
        set
        {
            _fillRect = value;
            ShowValue();
        }
    }

    public Direction direction
    {
        get => _direction;
        set
        {
            _direction = value;
            ShowValue();
        }
    }

    public float minValue
    {
        get => _minValue;
        set
        {
            _minValue = value;
            Set(_value);
            // Set redraws only if the value changes, but the fraction depends on the limits: 5 is
            // halfway from 0 to 10, yet a quarter of the way from 0 to 20.
            ShowValue();
        }
    }

    public float maxValue
    {
        get => _maxValue;
        set
        {
            _maxValue = value;
            Set(_value);
            ShowValue();
        }
    }

    public bool wholeNumbers
    {
        get => _wholeNumbers;
        set
        {
            _wholeNumbers = value;
            Set(_value);
        }
    }

    public virtual float value
    {
        get => _value;
        set => Set(value);
    }

    /// <summary>The value as a fraction between the limits.</summary>
    [NotCloned]
    public float normalizedValue
    {
        get => _minValue == _maxValue ? 0 : Mathf.InverseLerp(_minValue, _maxValue, value);
        set => this.value = Mathf.Lerp(_minValue, _maxValue, value);
    }

    public SliderEvent? onValueChanged { get; set; } = new();

    private protected override SlideDirection slideDirection => new((int)_direction);

    public override void OnPointerDown(PointerEventData? eventData)
    {
        base.OnPointerDown(eventData);
        // A press on the handle keeps the value and only stores the offset; a press beside it
        // clears the offset, so the handle's middle jumps to the pointer.
        if (CanDrag(eventData) && !TryGrabHandle(eventData!))
        {
            SetFromPointer(eventData!);
        }
    }

    public override void OnDrag(PointerEventData? eventData)
    {
        if (CanDrag(eventData))
        {
            SetFromPointer(eventData!);
        }
    }

    /// <summary>With <paramref name="includeRectLayouts"/>, the control's rectangles are turned, too: a horizontal slider becomes vertical.</summary>
    public void SetDirection(Direction direction, bool includeRectLayouts)
    {
        // Must be read before the assignment, because slideDirection is computed from the field.
        var before = slideDirection;
        _direction = direction;
        OnDirectionChanged(before, includeRectLayouts);
    }

    /// <summary>
    /// With limits 0 and 50, a key press moves the value by 5, or by 1 for whole numbers.
    /// </summary>
    protected override void StepBy(int step) => value += step * (_wholeNumbers ? 1 : (_maxValue - _minValue) / KeyStepCount);

    protected override void ShowValue()
    {
        var fraction = normalizedValue;
        if (_fillRect != null)
        {
            if (_fillRect.gameObject.GetComponent<Image>() is { type: Image.Type.Filled } image)
            {
                image.fillAmount = fraction;
            }
            else
            {
                slideDirection.SetRange(_fillRect, 0, fraction);
            }
        }
        if (handleRect is { } handle)
        {
            slideDirection.SetRange(handle, fraction, fraction);
        }
    }

    private void Set(float input)
    {
        if (!float.IsFinite(input))
        {
            return;
        }
        // If the limits are crossed, the lower one wins: 5 and 3 always give 5.
        var next = Mathf.Clamp(input, _minValue, Math.Max(_minValue, _maxValue));
        next = _wholeNumbers ? MathF.Round(next) : next;
        if (next != _value)
        {
            // Stored before the event, so listeners read the new value, and one that sets the same
            // value again ends the recursion.
            _value = next;
            ShowValue();
            onValueChanged?.Invoke(next);
        }
    }

    private void SetFromPointer(PointerEventData eventData)
    {
        if ((handleRect ?? fillRect)?.parent is RectTransform track && track.rect.size[slideDirection.axis] > 0
            && RectTransformUtility.ScreenPointToLocalPointInRectangle(track, eventData.position, eventData.pressEventCamera, out var point))
        {
            // Measures from the track's lower left corner instead of its pivot: on a centred track
            // 200 wide, x = -50 becomes 50, thus 0.25, or 0.75 if reversed.
            point -= track.rect.position + grabOffset;
            normalizedValue = slideDirection.ToFraction(Mathf.Clamp01(point[slideDirection.axis] / track.rect.size[slideDirection.axis]));
        }
    }
}
