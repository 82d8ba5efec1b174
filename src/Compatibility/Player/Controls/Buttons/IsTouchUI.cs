/*
 * Takes touches within its rectangle without drawing anything: the empty handlers end the search
 * for a handler here, so that parents don't get these events.
 */
using EngineApi.EventSystems;
using EngineApi.UI;

namespace Client.Player;

/// <summary>An invisible area that keeps touches from what lies behind it.</summary>
public sealed class IsTouchUI : Graphic, IPointerDownHandler, IPointerUpHandler, IPointerExitHandler, IBeginDragHandler, IEndDragHandler, ICancelHandler
{
    public void OnPointerDown(PointerEventData eventData) { }

    public void OnPointerUp(PointerEventData eventData) { }

    public void OnPointerExit(PointerEventData eventData) { }

    public void OnBeginDrag(PointerEventData eventData) { }

    public void OnEndDrag(PointerEventData eventData) { }

    public void OnCancel(BaseEventData eventData) { }

    /// <summary>
    /// Leaves no vertices to draw; raycasts test the rectangle, not the mesh.
    /// </summary>
    protected override void OnPopulateMesh(VertexHelper vh) => vh.Clear();
}
