namespace EngineApi.UI;

/// <summary>This frame's events, in the form in which text fields take them. Held keys repeat.</summary>
internal sealed class EventQueue
{
    private const float RepeatDelay = 0.4f;
    private const float RepeatPause = 0.035f;

    /// <summary>The keys that do something in a text; others only give characters.</summary>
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

    public int count => _waiting.Count;

    /// <summary>Valid until the next frame.</summary>
    public Event? TryTake()
    {
        if (!_waiting.TryDequeue(out var next))
        {
            return null;
        }
        _idle.Push(next);
        return next;
    }

    public void Fill()
    {
        while (TryTake() is not null)
        {
        }
        AddMouse();
        if (!Input.anyKey && Input.inputString.Length == 0)
        {
            _held = KeyCode.None;
            return;
        }
        var modifiers = Held(KeyCode.LeftShift, KeyCode.RightShift, EventModifiers.Shift)
            | Held(KeyCode.LeftControl, KeyCode.RightControl, EventModifiers.Control)
            | Held(KeyCode.LeftAlt, KeyCode.RightAlt, EventModifiers.Alt);
        // A slow frame may have both the last character and the key that ends the text.
        foreach (var character in Input.inputString)
        {
            Add(EventType.KeyDown, modifiers).character = character;
        }
        foreach (var key in s_editingKeys)
        {
            var place = Keyboard.With(key);
            if (Input.GetKeyDown(place))
            {
                (_held, _nextRepeat) = (key, Time.unscaledTime + RepeatDelay);
                AddKey(key, modifiers);
            }
            else if (key == _held && Input.GetKey(place) && Time.unscaledTime >= _nextRepeat)
            {
                _nextRepeat = Time.unscaledTime + RepeatPause;
                AddKey(key, modifiers);
            }
        }
    }

    private void AddMouse()
    {
        for (var button = 0; button < 3; button++)
        {
            if (Input.GetMouseButtonDown(button) || Input.GetMouseButtonUp(button))
            {
                Add(Input.GetMouseButtonDown(button) ? EventType.MouseDown : EventType.MouseUp, EventModifiers.None).button = button;
            }
        }
        if (Input.mouseScrollDelta != Vector2.zero)
        {
            Add(EventType.ScrollWheel, EventModifiers.None).delta = Input.mouseScrollDelta;
        }
    }

    private void AddKey(KeyCode key, EventModifiers modifiers) => Add(EventType.KeyDown, modifiers).keyCode = key;

    private Event Add(EventType type, EventModifiers modifiers)
    {
        var made = _idle.TryPop(out var idle) ? idle : new Event();
        (made.type, made.modifiers, made.mousePosition) = (type, modifiers, Input.mousePosition);
        (made.delta, made.button, made.character, made.keyCode, made.clickCount) = (Vector2.zero, 0, default, KeyCode.None, 0);
        _waiting.Enqueue(made);
        return made;
    }

    private static EventModifiers Held(KeyCode left, KeyCode right, EventModifiers modifier) =>
        Input.GetKey(left) || Input.GetKey(right) ? modifier : EventModifiers.None;
}
