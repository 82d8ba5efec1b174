using EngineApi.EventSystems;

namespace Client.MapEditor;

/// <summary>A sheet that can be taken anywhere and put somewhere else.</summary>
public sealed class DraggablePanel : ScriptBehaviour, IBeginDragHandler, IDragHandler
{
    private Vector3 _grip;

    public void OnBeginDrag(PointerEventData eventData)
    {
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

    private Vector3? PlaceOf(PointerEventData eventData) =>
        RectTransformUtility.ScreenPointToWorldPointInRectangle((RectTransform)transform, eventData.position, eventData.pressEventCamera, out var place)
            ? place : null;
}
