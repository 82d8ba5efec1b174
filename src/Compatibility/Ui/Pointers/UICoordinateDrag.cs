/*
 * Turns presses and drags on the pad into a position, which Choose computes as a fraction of the
 * pad's size. Every change goes through Apply, which stores the position, notifies the listener
 * and moves the point. Only Choose and ResetPosition then update the sliders; the xRate and yRate
 * setters leave them alone.
 */
using EngineApi.EventSystems;
using EngineApi.UI;

namespace Client.Ui;

/// <summary>A round pad on which a point is chosen: both coordinates go from -0.5 to 0.5, and two sliders show them.</summary>
public sealed class UICoordinateDrag : ScriptBehaviour, IPointerDownHandler, IDragHandler
{
    public RectTransform? rect { get; set; }

    public RectTransform? point { get; set; }

    public Slider? sliderX { get; set; }

    public Slider? sliderY { get; set; }

    [NotCloned]
    public Vector2 position { get; private set; }

    public Action<Vector2>? onPositionChanged { get; set; }

    /// <summary>Changes only the x coordinate.</summary>
    [NotCloned]
    public float xRate
    {
        set => Apply(new Vector2(value, position.y));
    }

    /// <summary>Changes only the y coordinate.</summary>
    [NotCloned]
    public float yRate
    {
        set => Apply(new Vector2(position.x, value));
    }

    public void ResetPosition()
    {
        Apply(Vector2.zero);
        ShowOnSliders();
    }

    public void OnPointerDown(PointerEventData eventData) => Choose(eventData);

    public void OnDrag(PointerEventData eventData) => Choose(eventData);

    private void Choose(PointerEventData eventData)
    {
        if (rect == null || !RectTransformUtility.ScreenPointToLocalPointInRectangle(rect, eventData.position, eventData.pressEventCamera, out var localPoint))
        {
            return;
        }
        var size = rect.rect.size;
        // Outside the circle the last position stays. The distance is measured from the pivot, so
        // the pivot has to be the pad's centre.
        if (localPoint.magnitude <= size.x / 2)
        {
            // On a pad of 200 x 200, the local point (60, -80) lies exactly on the edge and gives
            // (0.3, -0.4).
            Apply(new Vector2(Mathf.Clamp(localPoint.x / size.x, -0.5f, 0.5f), Mathf.Clamp(localPoint.y / size.y, -0.5f, 0.5f)));
            ShowOnSliders();
        }
    }

    private void Apply(Vector2 next)
    {
        position = next;
        // The position is stored first, so a listener that reads it sees the new value.
        onPositionChanged?.Invoke(next);
        if (point != null && rect != null)
        {
            point.anchoredPosition = Vector2.Scale(rect.rect.size, next);
        }
    }

    private void ShowOnSliders()
    {
        if (sliderX != null)
        {
            sliderX.value = position.x;
        }
        if (sliderY != null)
        {
            sliderY.value = position.y;
        }
    }
}
