/*
 * Turns one frame's polled input into a queue of events that text fields take one by one. Fill
 * recycles what is left in the queue, reads the modifiers, then adds mouse events, typed
 * characters and key presses in that order. TryDequeue hands them out and puts them back into the
 * pool that Add draws from, so an event must not be kept beyond the next Fill. The click and
 * held-key fields carry over between frames, to count clicks and time repeats.
 */
using EngineApi.EventSystems;

namespace EngineApi.UI;

/// <summary>This frame's events in the form that text fields need, with repeats of held keys.</summary>
internal sealed class TextFieldEventQueue
{
    private const float RepeatDelay = 0.4f;
    private const float RepeatInterval = 0.035f;

    /// <summary>The keys that move the caret, delete characters or end the editing.</summary>
    public static readonly KeyCode[] editingKeys =
    [
        KeyCode.Backspace, KeyCode.Delete, KeyCode.LeftArrow, KeyCode.RightArrow, KeyCode.UpArrow, KeyCode.DownArrow, KeyCode.Home, KeyCode.End,
        KeyCode.PageUp, KeyCode.PageDown, KeyCode.Return, KeyCode.KeypadEnter, KeyCode.Escape, KeyCode.Tab,
    ];

    /// <summary>The keys that text fields get as key presses; others only type characters.</summary>
    private static readonly KeyCode[] s_reportedKeys = [.. editingKeys, KeyCode.A, KeyCode.C, KeyCode.V, KeyCode.X, KeyCode.Z];

    private readonly Queue<Event> _events = new();
    private readonly Stack<Event> _pool = new();
    private KeyCode _heldKey;
    private double _nextRepeat;
    private int _lastButton;
    private int _clickCount;
    private double _clickTime;

    public int count => _events.Count;

    /// <summary>Valid until the next frame.</summary>
    public Event? TryDequeue()
    {
        if (!_events.TryDequeue(out var next))
        {
            return null;
        }
        // Pooled before the caller has read it. This works because Add, which takes events out
        // again, runs only during Fill.
        _pool.Push(next);
        return next;
    }

    public void Fill()
    {
        while (TryDequeue() is not null)
        {
        }
        var modifiers = GetModifier(KeyCode.LeftShift, KeyCode.RightShift, EventModifiers.Shift)
            | GetModifier(KeyCode.LeftControl, KeyCode.RightControl, EventModifiers.Control)
            | GetModifier(KeyCode.LeftAlt, KeyCode.RightAlt, EventModifiers.Alt)
            | GetModifier(KeyCode.LeftCommand, KeyCode.RightCommand, EventModifiers.Command);
        AddMouse(modifiers);
        if (!Input.anyKey && Input.inputString.Length == 0)
        {
            _heldKey = KeyCode.None;
            return;
        }
        // Characters first: in a slow frame, the key that ends the text may follow the last one. Those after such a key come in the next frame.
        foreach (var character in Input.inputString)
        {
            Add(EventType.KeyDown, modifiers).character = character;
        }
        // Goes in array order, not in the order of pressing: if Backspace and C go down in one
        // frame, C comes last and is the one that repeats.
        foreach (var key in s_reportedKeys)
        {
            var layoutKey = KeyLabels.FindKeyWithLetter(key);
            if (Input.GetKeyDown(layoutKey))
            {
                (_heldKey, _nextRepeat) = (key, Time.unscaledTime + RepeatDelay);
                AddKey(key, modifiers);
            }
            else if (key == _heldKey && Input.GetKey(layoutKey) && Time.unscaledTime >= _nextRepeat)
            {
                // Counted from now, not from when the repeat was due, so a slow frame gives one
                // repeat instead of a burst. At 60 frames per second, 0.035 s comes to every third
                // frame.
                _nextRepeat = Time.unscaledTime + RepeatInterval;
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
                // Measured from the previous press, not from the first of the series: three quick
                // presses give 1, 2, 3. Another button or a late press starts again at 1.
                _clickCount = button == _lastButton && Time.unscaledTime - _clickTime < PointerDispatcher.DoubleClickTime ? _clickCount + 1 : 1;
                (_lastButton, _clickTime) = (button, Time.unscaledTime);
            }
            if (isDown || Input.GetMouseButtonUp(button))
            {
                // A release repeats the count of its press, unless another button was pressed in
                // between; then it gets 1.
                var created = Add(isDown ? EventType.MouseDown : EventType.MouseUp, modifiers);
                (created.button, created.clickCount) = (button, button == _lastButton ? _clickCount : 1);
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
        var created = _pool.TryPop(out var pooled) ? pooled : new Event();
        // A pooled event still holds its old values, so these are all reset here, and callers set
        // only what differs.
        created.type = type;
        created.modifiers = modifiers;
        created.mousePosition = Input.mousePosition;
        created.delta = Vector2.zero;
        created.button = 0;
        created.character = default;
        created.keyCode = KeyCode.None;
        created.clickCount = 0;
        _events.Enqueue(created);
        return created;
    }

    private static EventModifiers GetModifier(KeyCode left, KeyCode right, EventModifiers modifier) =>
        Input.GetKey(left) || Input.GetKey(right) ? modifier : EventModifiers.None;
}
