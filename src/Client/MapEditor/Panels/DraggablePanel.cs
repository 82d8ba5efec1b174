using EngineApi.EventSystems;

namespace Client.MapEditor;

/// <summary>A panel that can be dragged anywhere.</summary>
public sealed class DraggablePanel : ScriptBehaviour, IBeginDragHandler, IDragHandler
{
    /// <summary>How much of a panel stays in the window, so that it can be caught again.</summary>
    private static readonly Vector2 s_minVisibleSize = new(24, 24);

    private Vector3 _grabOffset;

    public void OnBeginDrag(PointerEventData eventData)
    {
        // To the front: below other panels nobody would find it again.
        transform.SetAsLastSibling();
        // From where the button was pressed: on a slow machine the pointer is far away by now.
        if (GetPosition(eventData, eventData.pressPosition) is { } position)
        {
            _grabOffset = transform.position - position;
        }
    }

    public void OnDrag(PointerEventData eventData)
    {
        if (GetPosition(eventData, eventData.position) is { } position)
        {
            transform.position = position + _grabOffset;
        }
    }

    private Vector3? GetPosition(PointerEventData eventData, Vector2 pointer)
    {
        pointer = Vector2.Max(s_minVisibleSize, Vector2.Min(pointer, new Vector2(Screen.width, Screen.height) - s_minVisibleSize));
        return RectTransformUtility.ScreenPointToWorldPointInRectangle((RectTransform)transform, pointer, eventData.pressEventCamera, out var position)
            ? position : null;
    }
}
