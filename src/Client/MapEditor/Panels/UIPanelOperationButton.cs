using EngineApi.EventSystems;

namespace Client.MapEditor;

/// <summary>A handle beside the selected piece that can be dragged.</summary>
public sealed class UIPanelOperationButton : ScriptBehaviour, IBeginDragHandler, IDragHandler, IEndDragHandler
{
    /// <summary>0 is the left one, 1 the right one.</summary>
    public int index;

    private static UIPanelMapEditorOperation? Panel => MapEditorUIMgr.ins?.GetPanel<UIPanelMapEditorOperation>();

    public void OnBeginDrag(PointerEventData eventData) => Panel?.OnBeginChildDrag(index);

    public void OnDrag(PointerEventData eventData) => Panel?.OnChildDrag(eventData.position);

    public void OnEndDrag(PointerEventData eventData) => Panel?.OnEndChildDrag();
}
