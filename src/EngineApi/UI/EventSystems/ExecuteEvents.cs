/*
 * Delivers an event to the components of an object that implement the matching handler interface.
 * The static properties pair each interface with the call of its method; Execute applies such a
 * function to one object, while ExecuteHierarchy first climbs to the nearest object that can
 * handle the event. CanHandleEvent and Execute must use the same test for active handlers, or the
 * climb could stop at an object where nothing is called.
 */
namespace EngineApi.EventSystems;

/// <summary>Sends events to the components that handle them.</summary>
public static class ExecuteEvents
{
    public delegate void EventFunction<in T>(T handler, BaseEventData eventData);

    /// <summary>
    /// The functions for pointer events and moves cast the data, so the caller must pass the
    /// matching type. With another type the cast throws inside Execute, which logs it for each
    /// handler.
    /// </summary>
    public static EventFunction<IPointerEnterHandler> pointerEnterHandler { get; } = static (handler, data) => handler.OnPointerEnter((PointerEventData)data);
    public static EventFunction<IPointerExitHandler> pointerExitHandler { get; } = static (handler, data) => handler.OnPointerExit((PointerEventData)data);
    public static EventFunction<IPointerDownHandler> pointerDownHandler { get; } = static (handler, data) => handler.OnPointerDown((PointerEventData)data);
    public static EventFunction<IPointerUpHandler> pointerUpHandler { get; } = static (handler, data) => handler.OnPointerUp((PointerEventData)data);
    public static EventFunction<IPointerClickHandler> pointerClickHandler { get; } = static (handler, data) => handler.OnPointerClick((PointerEventData)data);
    public static EventFunction<IInitializePotentialDragHandler> initializePotentialDrag { get; } =
        static (handler, data) => handler.OnInitializePotentialDrag((PointerEventData)data);
    public static EventFunction<IBeginDragHandler> beginDragHandler { get; } = static (handler, data) => handler.OnBeginDrag((PointerEventData)data);
    public static EventFunction<IDragHandler> dragHandler { get; } = static (handler, data) => handler.OnDrag((PointerEventData)data);
    public static EventFunction<IEndDragHandler> endDragHandler { get; } = static (handler, data) => handler.OnEndDrag((PointerEventData)data);
    public static EventFunction<IDropHandler> dropHandler { get; } = static (handler, data) => handler.OnDrop((PointerEventData)data);
    public static EventFunction<IScrollHandler> scrollHandler { get; } = static (handler, data) => handler.OnScroll((PointerEventData)data);
    public static EventFunction<IUpdateSelectedHandler> updateSelectedHandler { get; } = static (handler, data) => handler.OnUpdateSelected(data);
    public static EventFunction<ISelectHandler> selectHandler { get; } = static (handler, data) => handler.OnSelect(data);
    public static EventFunction<IDeselectHandler> deselectHandler { get; } = static (handler, data) => handler.OnDeselect(data);
    public static EventFunction<IMoveHandler> moveHandler { get; } = static (handler, data) => handler.OnMove((AxisEventData)data);
    public static EventFunction<ISubmitHandler> submitHandler { get; } = static (handler, data) => handler.OnSubmit(data);
    public static EventFunction<ICancelHandler> cancelHandler { get; } = static (handler, data) => handler.OnCancel(data);

    /// <summary>Calls all active handlers on the object; false if there is none. Exceptions are logged.</summary>
    public static bool Execute<T>(GameObject? target, BaseEventData eventData, EventFunction<T> function) where T : class, IEventSystemHandler
    {
        if (target == null || !target.activeInHierarchy)
        {
            return false;
        }
        // The list is filled before the first call, so a handler that is added during the event
        // doesn't get it. It is rented for each call because handlers may send further events
        // themselves, as a click does that changes the selection.
        var handlers = ListPool<T>.Rent();
        target.GetComponents(handlers);
        var found = false;
        foreach (var handler in handlers)
        {
            // Tested right before each call, so a handler that an earlier one has just disabled is
            // skipped. Components that aren't a Behaviour can't be disabled and pass.
            if (handler is Behaviour { isActiveAndEnabled: false })
            {
                continue;
            }
            // Set before the call: a handler that throws still counts as found. Marking the data
            // as used doesn't end the loop either; the remaining handlers get the event too.
            found = true;
            try
            {
                function(handler, eventData);
            }
            catch (Exception e)
            {
                Debug.LogException(e, handler as Object);
            }
        }
        // Reached even after a handler has thrown, since the exception is caught inside the loop.
        ListPool<T>.Return(handlers);
        return found;
    }

    /// <summary>Sends the event to the nearest object with a handler, from this one upwards.</summary>
    public static GameObject? ExecuteHierarchy<T>(GameObject? start, BaseEventData eventData, EventFunction<T> callbackFunction) where T : class,
        IEventSystemHandler
    {
        // Only this one object gets the event; it isn't passed on to parents further up, even if
        // the handler leaves the data unused.
        var target = GetEventHandler<T>(start);
        return target is not null && Execute(target, eventData, callbackFunction) ? target : null;
    }

    public static bool CanHandleEvent<T>(GameObject? target) where T : class, IEventSystemHandler
    {
        if (target == null || !target.activeInHierarchy)
        {
            return false;
        }
        var components = target.components;
        for (var i = 0; i < components.Count; i++)
        {
            // A disabled handler doesn't count, so a click on a disabled Toggle goes to a handler
            // above it, if there is one.
            if (components[i] is T and not Behaviour { isActiveAndEnabled: false })
            {
                return true;
            }
        }
        return false;
    }

    /// <summary>The nearest object with a handler for the event, from this one upwards.</summary>
    public static GameObject? GetEventHandler<T>(GameObject? start) where T : class, IEventSystemHandler
    {
        // Starts with the object itself, so a click on a label inside a Toggle reaches the Toggle
        // if the label has no click handler. An inactive object is passed over, but the climb goes
        // on to its parents. A null start gives null.
        for (var at = start == null ? null : start.transform; at is not null; at = at.parent)
        {
            if (CanHandleEvent<T>(at.gameObject))
            {
                return at.gameObject;
            }
        }
        return null;
    }
}
