using EngineApi.EventSystems;

namespace Client.MapEditor;

/// <summary>A panel that players can drag around.</summary>
public sealed class DraggablePanel : ScriptBehaviour, IBeginDragHandler, IDragHandler
{
    /// <summary>The part of a panel that always stays inside the window, so that it can be dragged back.</summary>
    private static readonly Vector2 s_minVisibleSize = new(24, 24);

    private Vector3 _grabOffset;

    public void OnBeginDrag(PointerEventData eventData)
    {
        // To the front, so that it doesn't end up hidden below other panels.
        transform.SetAsLastSibling();
        // Uses the position of the press, since on a slow machine the pointer may already be far away.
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
