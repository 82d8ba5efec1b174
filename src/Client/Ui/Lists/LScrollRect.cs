using EngineApi.EventSystems;
using EngineApi.UI;

namespace Client.Ui;

/// <summary>A scroll view for lists in which only visible rows exist. Its scroll bar and its limits count the other rows, too.</summary>
public class LScrollRect : ScrollRect
{
    /// <summary>The share of a wheel step by which the content still moves beyond an end: enough to request more entries.</summary>
    private const float WheelOverscroll = 0.5f;

    private const float Tolerance = 0.01f;

    private float _hiddenBefore;
    private float _hiddenAfter;

    /// <summary>The wheel has moved the content beyond an end. In a slow frame the content springs back before its position could show that.</summary>
    internal event Action? WheelPulledPastEnd;

    /// <summary>Moves the content without counting as scrolling.</summary>
    public void ContentTranslate(Vector2 offset) => ShiftContent(offset);

    /// <summary>The first entry is at the bottom, or at the right.</summary>
    public bool reverseDirection { get; set; }

    internal int Axis => vertical ? 1 : 0;

    /// <summary>Where the first entry is: 0 at the left and the bottom, 1 at the right and the top.</summary>
    internal int StartAnchor => vertical == reverseDirection ? 0 : 1;

    /// <summary>1 if entries follow each other along the axis, -1 if against it.</summary>
    internal int Direction => 1 - 2 * StartAnchor;

    internal float ViewLength => viewRect.rect.size[Axis];

    /// <summary>The distance from the content's beginning to the view's.</summary>
    internal float ViewStart => -Direction * content!.anchoredPosition[Axis];

    internal float ViewEnd => ViewStart + ViewLength;

    /// <summary>Moves the view through the content without counting as scrolling.</summary>
    internal void Slide(float distance)
    {
        var offset = Vector2.zero;
        offset[Axis] = -Direction * distance;
        ContentTranslate(offset);
    }

    /// <summary>Sets the estimated lengths of the entries before and after the content.</summary>
    internal void SetHiddenLengths(float before, float after)
    {
        (_hiddenBefore, _hiddenAfter) = (before, after);
        var (low, high) = (Vector2.zero, Vector2.zero);
        (low[Axis], high[Axis]) = StartAnchor == 0 ? (before, after) : (after, before);
        (hiddenAtMin, hiddenAtMax) = (low, high);
    }

    /// <summary>
    /// The estimated distances from the first entry's beginning to the view's, and from the last entry's end to the view's. The second is below 0 while the
    /// list continues beyond the view.
    /// </summary>
    internal (float first, float last) GetEndDistances(float contentLength) => (ViewStart + _hiddenBefore, ViewEnd - contentLength - _hiddenAfter);

    /// <summary>Keeps the view at an end that it has reached, even when the entries there turn out to be longer or shorter.</summary>
    /// <returns>Whether the view was moved.</returns>
    internal bool StayAtEnd((float first, float last) ends, float contentLength, bool isFirstLoaded, bool isLastLoaded)
    {
        var distance = isLastLoaded && ends.last > -Tolerance ? contentLength + ends.last - ViewEnd : isFirstLoaded && ends.first < Tolerance
            ? ends.first - ViewStart
            : 0;
        if (MathF.Abs(distance) < Tolerance)
        {
            return false;
        }
        Slide(distance);
        return true;
    }

    public override void OnScroll(PointerEventData? eventData)
    {
        if (!IsActive() || eventData is null)
        {
            return;
        }
        var before = content!.anchoredPosition;
        base.OnScroll(eventData);
        if (movementType == MovementType.Elastic && (content.anchoredPosition - before).sqrMagnitude < 1)
        {
            var pull = -eventData.scrollDelta.y * scrollSensitivity * WheelOverscroll;
            SetContentAnchoredPosition(before + (vertical ? new Vector2(0, pull) : new Vector2(-pull, 0)));
            SafeInvoker.CallAll(WheelPulledPastEnd);
        }
    }
}
