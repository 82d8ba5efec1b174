/*
 * Turns pointer enter and exit events into a flag that Update checks. While it is set, Update adds
 * up frame times and raises the repeating events; leaving clears flag and timer, so a new visit
 * counts from zero.
 */
using EngineApi.EventSystems;
using EngineApi.UI;

namespace Client.Core.Legacy;

/// <summary>A button that is darker while the pointer is over it, and raises an event repeatedly while the pointer stays.</summary>
public sealed class RoButton : Selectable
{
    private static readonly Color s_dark = new Color32(193, 193, 193, 255);

    public VoidFuncVoid? onEnter;
    public VoidFuncVoid? onExit;
    public VoidFuncVoid? onOver;
    public VoidFuncVoid? onTouchLong;

    /// <summary>Seconds between two calls of <see cref="onTouchLong"/>.</summary>
    public float touchLong = 0.5f;

    private Image? _img;
    private float _longTouchTimer;
    private bool _isPointerInside;

    public override void OnPointerEnter(PointerEventData? eventData)
    {
        base.OnPointerEnter(eventData);
        onEnter?.Invoke();
        Tint(s_dark);
        _isPointerInside = true;
    }

    public override void OnPointerExit(PointerEventData? eventData)
    {
        base.OnPointerExit(eventData);
        onExit?.Invoke();
        Tint(Color.white);
        (_longTouchTimer, _isPointerInside) = (0, false);
    }

    protected override void Start() => _img = GetComponent<Image>();

    protected override void Update()
    {
        if (!_isPointerInside)
        {
            return;
        }
        _longTouchTimer += Time.deltaTime;
        // Without a handler the time keeps growing, so one added after the limit is called at the
        // next update. The reset drops any excess: with frames of 0.2 s and a limit of 0.5 s,
        // calls come every 0.6 s.
        if (_longTouchTimer > touchLong && onTouchLong is { } call)
        {
            call();
            _longTouchTimer = 0;
        }
        onOver?.Invoke();
    }

    private void Tint(Color color)
    {
        // The image is null until Start has run, or if the object has none; the events are raised
        // regardless.
        if (_img != null)
        {
            _img.color = color;
        }
    }
}
