/*
 * Relays pointer, drag and selection events to callbacks that receive the game object, and hands
 * drags and scrolling on to a scroll view, so that a list can still move although this component
 * takes the events. OnPointerDown starts a press, Update turns it into a long press after
 * m_durationThreshold, OnDrag marks it as a swipe, and OnPointerUp reports how it ended. The
 * fields _press, _downPos and _isSwipe carry this state between the handlers, and the next press
 * clears the long-press and swipe marks.
 */
using Client.Core;
using EngineApi.EventSystems;
using EngineApi.UI;

namespace Client.Ui;

/// <summary>Passes the events of its object to callbacks, and dragging and scrolling also to the scroll view that contains it.</summary>
public sealed class EventTriggerListener : ScriptBehaviour, IPointerEnterHandler, IPointerExitHandler, IPointerDownHandler, IPointerUpHandler,
    IPointerClickHandler, IInitializePotentialDragHandler, IBeginDragHandler, IDragHandler, IEndDragHandler, IDropHandler, IScrollHandler,
    IUpdateSelectedHandler, ISelectHandler, IDeselectHandler, IMoveHandler, ISubmitHandler, ICancelHandler
{
    public delegate void UIDelegate(GameObject go);

    public delegate void UIDelegateEx(GameObject go, PointerEventData? eventData);

    /// <summary>A press that moves farther, in pixels, is a swipe.</summary>
    private const float MaxPressMovement = 8;

    /// <summary>
    /// Must not become readonly: PressTimer is a struct that changes itself, and calls on a
    /// readonly field would change only a copy.
    /// </summary>
    private PressTimer _press;
    private Vector2 _downPos;
    private bool _isSwipe;

    public UIDelegate? onPointerEnter, onPointerExit, onPointerDown, onPointerUp, onPointerClick, onInitializePotentialDrag, onBeginDrag, onDrag,
        onEndDrag, onDrop, onScroll, onUpdateSelected, onSelect, onDeselect, onMove, onSubmit, onCancel, onLongPress;

    /// <summary>
    /// Called right after the plain callbacks of the same events; the event data is passed on as it
    /// came and can be null.
    /// </summary>
    public UIDelegateEx? onBeginDragEx, onDragEx, onEndDragEx;

    /// <summary>True when a long press begins, false when it is released.</summary>
    public Action<bool>? onPress;

    /// <summary>At the end of a press: whether it was a swipe.</summary>
    public Action<bool>? onPointerUpEx;

    /// <summary>After how many seconds a press is a long one.</summary>
    public float m_durationThreshold = 0.5f;

    /// <summary>The nearest one among the parents, unless another is set.</summary>
    public ScrollRect? scrollRect { get; set; }

    public static EventTriggerListener GetListener(GameObject obj) => obj.FetchComponent<EventTriggerListener>();

    public void OnPointerEnter(PointerEventData? eventData) => onPointerEnter?.Invoke(gameObject);

    public void OnPointerExit(PointerEventData? eventData) => onPointerExit?.Invoke(gameObject);

    public void OnPointerDown(PointerEventData? eventData)
    {
        onPointerDown?.Invoke(gameObject);
        (_downPos, _isSwipe) = (eventData?.position ?? _downPos, false);
        _press.Press();
    }

    public void OnPointerUp(PointerEventData? eventData)
    {
        onPointerUp?.Invoke(gameObject);
        // IsLongPress stays true after a release, so IsDown is needed as well: it keeps a second
        // release without a new press from reporting the end again.
        if (_press is { IsDown: true, IsLongPress: true })
        {
            onPress?.Invoke(false);
        }
        _press.Release();
        onPointerUpEx?.Invoke(_isSwipe);
    }

    public void OnPointerClick(PointerEventData? eventData)
    {
        // IsLongPress outlasts Release, so a click that arrives after the release of a long press
        // is still dropped. A swipe alone doesn't suppress the click.
        if (!_press.IsLongPress)
        {
            onPointerClick?.Invoke(gameObject);
        }
    }

    public void OnInitializePotentialDrag(PointerEventData? eventData) => onInitializePotentialDrag?.Invoke(gameObject);

    public void OnBeginDrag(PointerEventData? eventData)
    {
        onBeginDrag?.Invoke(gameObject);
        onBeginDragEx?.Invoke(gameObject, eventData);
        LiveScrollRect?.OnBeginDrag(eventData);
    }

    public void OnDrag(PointerEventData? eventData)
    {
        onDrag?.Invoke(gameObject);
        onDragEx?.Invoke(gameObject, eventData);
        LiveScrollRect?.OnDrag(eventData);
        // Without event data the movement counts as zero.
        var movement = (eventData?.position ?? _downPos) - _downPos;
        // Each axis is compared by itself: 9 pixels sideways are a swipe, 8 sideways and 8 up are
        // not. The |= keeps the mark when the pointer returns to where it started.
        _isSwipe |= MathF.Abs(movement.x) > MaxPressMovement || MathF.Abs(movement.y) > MaxPressMovement;
    }

    public void OnEndDrag(PointerEventData? eventData)
    {
        onEndDrag?.Invoke(gameObject);
        onEndDragEx?.Invoke(gameObject, eventData);
        LiveScrollRect?.OnEndDrag(eventData);
    }

    public void OnDrop(PointerEventData? eventData) => onDrop?.Invoke(gameObject);

    public void OnScroll(PointerEventData? eventData)
    {
        onScroll?.Invoke(gameObject);
        LiveScrollRect?.OnScroll(eventData);
    }

    public void OnUpdateSelected(BaseEventData? eventData) => onUpdateSelected?.Invoke(gameObject);

    public void OnSelect(BaseEventData? eventData) => onSelect?.Invoke(gameObject);

    public void OnDeselect(BaseEventData? eventData) => onDeselect?.Invoke(gameObject);

    public void OnMove(AxisEventData? eventData) => onMove?.Invoke(gameObject);

    public void OnSubmit(BaseEventData? eventData) => onSubmit?.Invoke(gameObject);

    public void OnCancel(BaseEventData? eventData) => onCancel?.Invoke(gameObject);

    /// <summary>Forgets all callbacks but <see cref="onPress"/> and <see cref="onPointerUpEx"/>.</summary>
    public void clear()
    {
        onPointerEnter = onPointerExit = onPointerDown = onPointerUp = onPointerClick = onInitializePotentialDrag = onBeginDrag = onDrag = onEndDrag =
            onDrop = onScroll = onUpdateSelected = onSelect = onDeselect = onMove = onSubmit = onCancel = onLongPress = null;
        onBeginDragEx = onDragEx = onEndDragEx = null;
    }

    protected override void Start()
    {
        // A scroll view that was set before Start is kept. The search happens only here, so later
        // changes of parent don't update it.
        if (scrollRect == null)
        {
            scrollRect = GetComponentInParent<ScrollRect>();
        }
    }

    protected override void Update()
    {
        // True once per press, so both callbacks run once. Movement doesn't stop the timer: a
        // swipe can become a long press too.
        if (_press.UpdateLongPress(m_durationThreshold))
        {
            onLongPress?.Invoke(gameObject);
            onPress?.Invoke(true);
        }
    }

    /// <summary>If the object is hidden during a press, there is no event for its release.</summary>
    protected override void OnDisable() => _press.Release();

    protected override void OnDestroy() => clear();

    /// <summary>
    /// The callers' ?. operator ignores an overloaded ==, so the reference goes through Alive first
    /// instead of being used directly.
    /// </summary>
    private ScrollRect? LiveScrollRect => scrollRect.Alive();
}
