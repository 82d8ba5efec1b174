/*
 * Both components keep one script function per event and call it with the event's screen position.
 * The Register methods hand a function over to its slot, which disposes it when another one or
 * null replaces it, and OnDestroy empties the slots. An event without a function does nothing.
 */
using EngineApi.EventSystems;
using EngineApi.Lua;

namespace Client.Ui;

/// <summary>Calls script functions with the position when a touch begins on its object, moves, ends or leaves the object.</summary>
public sealed class UITouchListener : ScriptBehaviour, IPointerDownHandler, IDragHandler, IPointerUpHandler, IPointerExitHandler
{
    /// <summary>
    /// These are structs that Set changes in place, so the fields must not be readonly.
    /// </summary>
    private ScriptCallback _begin, _move, _end, _cancel;

    public void RegisterTouchBeginFunc(LuaFunction? function) => _begin.Set(function);

    public void RegisterTouchMoveFunc(LuaFunction? function) => _move.Set(function);

    public void RegisterTouchEndFunc(LuaFunction? function) => _end.Set(function);

    public void RegisterTouchCancelFunc(LuaFunction? function) => _cancel.Set(function);

    public void OnPointerDown(PointerEventData eventData) => _begin.Call(eventData.position);

    public void OnDrag(PointerEventData eventData) => _move.Call(eventData.position);

    public void OnPointerUp(PointerEventData eventData) => _end.Call(eventData.position);

    /// <summary>
    /// No slot knows whether a touch has begun: leaving the object calls this function even without
    /// a press before it.
    /// </summary>
    public void OnPointerExit(PointerEventData eventData) => _cancel.Call(eventData.position);

    protected override void OnDestroy()
    {
        // Setting null disposes the function, so nothing else may go on using a function that was
        // registered here.
        _begin.Set(null);
        _move.Set(null);
        _end.Set(null);
        _cancel.Set(null);
    }
}

/// <summary>Calls script functions with the position while its object is dragged.</summary>
public sealed class UIDragListener : ScriptBehaviour, IBeginDragHandler, IDragHandler, IEndDragHandler
{
    private ScriptCallback _begin, _move, _end;

    public void RegisterDragBeginFunc(LuaFunction? function) => _begin.Set(function);

    public void RegisterDragMoveFunc(LuaFunction? function) => _move.Set(function);

    public void RegisterDragEndFunc(LuaFunction? function) => _end.Set(function);

    public void OnBeginDrag(PointerEventData eventData) => _begin.Call(eventData.position);

    public void OnDrag(PointerEventData eventData) => _move.Call(eventData.position);

    public void OnEndDrag(PointerEventData eventData) => _end.Call(eventData.position);

    protected override void OnDestroy()
    {
        // As each slot disposes its own function, one function object shouldn't be registered in
        // two slots.
        _begin.Set(null);
        _move.Set(null);
        _end.Set(null);
    }
}
