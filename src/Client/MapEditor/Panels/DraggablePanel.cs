using EngineApi.EventSystems;

namespace Client.MapEditor;

/// <summary>A sheet that can be taken anywhere and put somewhere else.</summary>
public sealed class DraggablePanel : ScriptBehaviour, IBeginDragHandler, IDragHandler
{
    /// <summary>So much of a sheet stays in the window, where it can be caught again.</summary>
    private static readonly Vector2 s_rest = new(24, 24);

    private Vector3 _grip;

    public void OnBeginDrag(PointerEventData eventData)
    {
        // Where it lies under others nobody would find it again.
        transform.SetAsLastSibling();
        if (PlaceOf(eventData) is { } place)
        {
            _grip = transform.position - place;
        }
    }

    public void OnDrag(PointerEventData eventData)
    {
        if (PlaceOf(eventData) is { } place)
        {
            transform.position = place + _grip;
        }
    }

    private Vector3? PlaceOf(PointerEventData eventData)
    {
        var pointer = Vector2.Max(s_rest, Vector2.Min(eventData.position, new Vector2(Screen.width, Screen.height) - s_rest));
        return RectTransformUtility.ScreenPointToWorldPointInRectangle((RectTransform)transform, pointer, eventData.pressEventCamera, out var place) ? place : null;
    }
}
