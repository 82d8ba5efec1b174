using EngineApi.EventSystems;

namespace Client.MapEditor;

/// <summary>A panel that can be dragged anywhere.</summary>
public sealed class DraggablePanel : ScriptBehaviour, IBeginDragHandler, IDragHandler
{
    /// <summary>How much of a panel stays in the window, so that it can be caught again.</summary>
    private static readonly Vector2 s_rest = new(24, 24);

    private Vector3 _grip;

    public void OnBeginDrag(PointerEventData eventData)
    {
        // To the front: below other panels nobody would find it again.
        transform.SetAsLastSibling();
        // From where the button was pressed: on a slow machine the pointer is far away by now.
        if (PlaceOf(eventData, eventData.pressPosition) is { } place)
        {
            _grip = transform.position - place;
        }
    }

    public void OnDrag(PointerEventData eventData)
    {
        if (PlaceOf(eventData, eventData.position) is { } place)
        {
            transform.position = place + _grip;
        }
    }

    private Vector3? PlaceOf(PointerEventData eventData, Vector2 pointer)
    {
        pointer = Vector2.Max(s_rest, Vector2.Min(pointer, new Vector2(Screen.width, Screen.height) - s_rest));
        return RectTransformUtility.ScreenPointToWorldPointInRectangle((RectTransform)transform, pointer, eventData.pressEventCamera, out var place) ? place : null;
    }
}
