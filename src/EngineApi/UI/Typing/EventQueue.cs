/*
 * Turns the input state of a frame into Event objects that are taken one by one. Fill is meant to
 * run once per frame: it drops what is left from the last one, then adds mouse events, typed
 * characters and editing keys in that order. A key that types a letter can give two events, one
 * with the character and one with the key code. Events move between _waiting and _idle, so that
 * they are reused rather than created again.
 */
using EngineApi.EventSystems;

namespace EngineApi.UI;

/// <summary>This frame's events in the form that text fields need, with repeats of held keys.</summary>
internal sealed class EventQueue
{
    private const float RepeatDelay = 0.4f;
    private const float RepeatPause = 0.035f;

    /// <summary>The keys with an effect in text fields; others only type characters.</summary>
    private static readonly KeyCode[] s_editingKeys =
    [
        KeyCode.Backspace, KeyCode.Delete, KeyCode.LeftArrow, KeyCode.RightArrow, KeyCode.UpArrow, KeyCode.DownArrow, KeyCode.Home, KeyCode.End,
        KeyCode.PageUp, KeyCode.PageDown, KeyCode.Return, KeyCode.KeypadEnter, KeyCode.Escape, KeyCode.Tab,
        KeyCode.A, KeyCode.C, KeyCode.V, KeyCode.X, KeyCode.Z,
    ];

    private readonly Queue<Event> _waiting = new();
    private readonly Stack<Event> _idle = new();
    private KeyCode _held;
    private double _nextRepeat;
    private int _clicked;
    private int _clicks;
    private double _clickTime;

    public int count => _waiting.Count;

    /// <summary>Valid until the next frame.</summary>
    public Event? TryTake()
    {
        if (!_waiting.TryDequeue(out var next))
        {
            return null;
        }
        // Already idle, but still intact for the caller, since Add runs only within Fill.
        _idle.Push(next);
        return next;
    }

    public void Fill()
    {
        while (TryTake() is not null)
        {
        }
        var modifiers = Held(KeyCode.LeftShift, KeyCode.RightShift, EventModifiers.Shift)
            | Held(KeyCode.LeftControl, KeyCode.RightControl, EventModifiers.Control)
            | Held(KeyCode.LeftAlt, KeyCode.RightAlt, EventModifiers.Alt)
            | Held(KeyCode.LeftCommand, KeyCode.RightCommand, EventModifiers.Command);
        AddMouse(modifiers);
        if (!Input.anyKey && Input.inputString.Length == 0)
        {
            // With nothing pressed or typed, the held key is forgotten and the keys aren't polled.
            _held = KeyCode.None;
            return;
        }
        // Characters first: a slow frame may have both the last one and the key that ends the text.
        foreach (var character in Input.inputString)
        {
            Add(EventType.KeyDown, modifiers).character = character;
        }
        foreach (var key in s_editingKeys)
        {
            // A new press replaces _held, so of several held keys just the last one repeats.
            var place = Keyboard.With(key);
            if (Input.GetKeyDown(place))
            {
                (_held, _nextRepeat) = (key, Time.unscaledTime + RepeatDelay);
                AddKey(key, modifiers);
            }
            else if (key == _held && Input.GetKey(place) && Time.unscaledTime >= _nextRepeat)
            {
                // Counted from now rather than from the planned time, so a slow frame gives one
                // repeat, not a burst. A key pressed at 10 s repeats from 10.4 s on.
                _nextRepeat = Time.unscaledTime + RepeatPause;
                AddKey(key, modifiers);
            }
        }
    }

    private void AddMouse(EventModifiers modifiers)
    {
        for (var button = 0; button < 3; button++)
        {
            var isDown = Input.GetMouseButtonDown(button);
            if (isDown)
            {
                // Pressing the same button again soon enough counts up 1, 2, 3; another button or
                // a longer wait starts again at 1.
                _clicks = button == _clicked && Time.unscaledTime - _clickTime < PointerDispatcher.DoubleClickTime ? _clicks + 1 : 1;
                (_clicked, _clickTime) = (button, Time.unscaledTime);
            }
            if (isDown || Input.GetMouseButtonUp(button))
            {
                // A release reports the count of its press, or 1 if another button was pressed
                // since.
                var made = Add(isDown ? EventType.MouseDown : EventType.MouseUp, modifiers);
                (made.button, made.clickCount) = (button, button == _clicked ? _clicks : 1);
            }
        }
        if (Input.mouseScrollDelta != Vector2.zero)
        {
            Add(EventType.ScrollWheel, modifiers).delta = Input.mouseScrollDelta;
        }
    }

    private void AddKey(KeyCode key, EventModifiers modifiers) => Add(EventType.KeyDown, modifiers).keyCode = key;

    private Event Add(EventType type, EventModifiers modifiers)
    {
        // A reused event has old values, so the ones below are overwritten before the caller adds
        // its own.
        var made = _idle.TryPop(out var idle) ? idle : new Event();
        (made.type, made.modifiers, made.mousePosition) = (type, modifiers, Input.mousePosition);
        (made.delta, made.button, made.character, made.keyCode, made.clickCount) = (Vector2.zero, 0, default, KeyCode.None, 0);
        _waiting.Enqueue(made);
        return made;
    }

    private static EventModifiers Held(KeyCode left, KeyCode right, EventModifiers modifier) =>
        Input.GetKey(left) || Input.GetKey(right) ? modifier : EventModifiers.None;
}
