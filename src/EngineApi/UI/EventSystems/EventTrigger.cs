/*
 * Forwards the events of an object to listeners that are chosen by data instead of by code. Each
 * handler method passes its event type to Execute, which invokes the callbacks of the matching
 * entries. Because the component implements the handler interfaces itself, ExecuteEvents finds it
 * even for events without an entry, so the search for a handler ends at this object and its
 * parents don't get the event.
 */
using EngineApi.Events;

namespace EngineApi.EventSystems;

/// <summary>Calls the listeners in <see cref="triggers"/> for the events of its object. Scenes can store them.</summary>
public class EventTrigger : ScriptBehaviour, IPointerEnterHandler, IPointerExitHandler, IPointerDownHandler, IPointerUpHandler, IPointerClickHandler,
    IInitializePotentialDragHandler, IBeginDragHandler, IDragHandler, IEndDragHandler, IDropHandler, IScrollHandler, IUpdateSelectedHandler,
    ISelectHandler, IDeselectHandler, IMoveHandler, ISubmitHandler, ICancelHandler
{
    [Serializable]
    public class TriggerEvent : EngineEvent<BaseEventData>;

    [Serializable]
    public class Entry
    {
        public EventTriggerType eventID { get; set; } = EventTriggerType.PointerClick;

        public TriggerEvent callback { get; set; } = new();
    }

    /// <summary>
    /// Several entries may have the same event type; they are called in list order. Neither the
    /// list nor an entry's callback may be null when an event arrives.
    /// </summary>
    public List<Entry> triggers { get; set; } = [];

    public virtual void OnPointerEnter(PointerEventData eventData) => Execute(EventTriggerType.PointerEnter, eventData);

    public virtual void OnPointerExit(PointerEventData eventData) => Execute(EventTriggerType.PointerExit, eventData);

    public virtual void OnPointerDown(PointerEventData eventData) => Execute(EventTriggerType.PointerDown, eventData);

    public virtual void OnPointerUp(PointerEventData eventData) => Execute(EventTriggerType.PointerUp, eventData);

    public virtual void OnPointerClick(PointerEventData eventData) => Execute(EventTriggerType.PointerClick, eventData);

    public virtual void OnInitializePotentialDrag(PointerEventData eventData) => Execute(EventTriggerType.InitializePotentialDrag, eventData);

    public virtual void OnBeginDrag(PointerEventData eventData) => Execute(EventTriggerType.BeginDrag, eventData);

    public virtual void OnDrag(PointerEventData eventData) => Execute(EventTriggerType.Drag, eventData);

    public virtual void OnEndDrag(PointerEventData eventData) => Execute(EventTriggerType.EndDrag, eventData);

    public virtual void OnDrop(PointerEventData eventData) => Execute(EventTriggerType.Drop, eventData);

    public virtual void OnScroll(PointerEventData eventData) => Execute(EventTriggerType.Scroll, eventData);

    /// <summary>
    /// A listener that calls Use on the data keeps DesktopInputModule from handling arrow keys and
    /// Return in that pass; Tab and Escape are checked earlier.
    /// </summary>
    public virtual void OnUpdateSelected(BaseEventData eventData) => Execute(EventTriggerType.UpdateSelected, eventData);

    public virtual void OnSelect(BaseEventData eventData) => Execute(EventTriggerType.Select, eventData);

    /// <summary>
    /// Listeners can't select another object here: EventSystem refuses that with an error until the
    /// selection has changed.
    /// </summary>
    public virtual void OnDeselect(BaseEventData eventData) => Execute(EventTriggerType.Deselect, eventData);

    public virtual void OnMove(AxisEventData eventData) => Execute(EventTriggerType.Move, eventData);

    public virtual void OnSubmit(BaseEventData eventData) => Execute(EventTriggerType.Submit, eventData);

    public virtual void OnCancel(BaseEventData eventData) => Execute(EventTriggerType.Cancel, eventData);

    private void Execute(EventTriggerType eventType, BaseEventData eventData)
    {
        // The count is read again at each step, so a callback may change the list, and an entry
        // that it appends is still reached for the same event.
        for (var i = 0; i < triggers.Count; i++)
        {
            if (triggers[i].eventID == eventType)
            {
                triggers[i].callback.Invoke(eventData);
            }
        }
    }
}

/// <summary>
/// The numbers don't follow the order of the handler methods. Keep them when adding members, or
/// entries saved by number would react to other events.
/// </summary>
public enum EventTriggerType
{
    PointerEnter = 0,
    PointerExit = 1,
    PointerDown = 2,
    PointerUp = 3,
    PointerClick = 4,
    Drag = 5,
    Drop = 6,
    Scroll = 7,
    UpdateSelected = 8,
    Select = 9,
    Deselect = 10,
    Move = 11,
    InitializePotentialDrag = 12,
    BeginDrag = 13,
    EndDrag = 14,
    Submit = 15,
    Cancel = 16,
}
