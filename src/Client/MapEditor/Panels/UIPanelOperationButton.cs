using EngineApi.EventSystems;

namespace Client.MapEditor;

/// <summary>A handle beside the selected piece. Dragging it turns and scales the piece.</summary>
public sealed class UIPanelOperationButton : ScriptBehaviour, IBeginDragHandler, IDragHandler, IEndDragHandler
{
    /// <summary>0 is the left one, 1 the right one.</summary>
    public int index;

    /// <summary>The offset from the pointer to the handle's middle.</summary>
    private Vector2 _grabOffset;

    /// <summary>The panel around the piece; it calls this handle a child.</summary>
    private static UIPanelMapEditorOperation? Panel => MapEditorUIMgr.ins?.GetPanel<UIPanelMapEditorOperation>();

    public void OnBeginDrag(PointerEventData eventData)
    {
        // The movement below the drag threshold doesn't rotate or scale the piece.
        _grabOffset = (Vector2)transform.position - Vector2.MoveTowards(eventData.pressPosition, eventData.position, EventSystem.current!.pixelDragThreshold);
        Panel?.OnBeginChildDrag(index);
    }

    public void OnDrag(PointerEventData eventData) => Panel?.OnChildDrag(eventData.position + _grabOffset);

    public void OnEndDrag(PointerEventData eventData) => Panel?.OnEndChildDrag();
}
