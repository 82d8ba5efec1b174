/*
 * Holds the data of one input event and gives text field code access to the waiting ones. PopEvent
 * takes the next event from the queue and copies it into the caller's object. Flags such as shift
 * read and write bits of modifiers, while isKey and similar checks derive from type. Use changes
 * the type to Used, after which those checks are false. KeyboardEvent takes another path and
 * builds a key press from a text, with KeyNames resolving names.
 */
namespace EngineApi;

/// <summary>A keyboard, mouse or wheel event, as text fields read them.</summary>
public sealed class Event
{
    public Event()
    {
    }

    public Event(int displayIndex) => this.displayIndex = displayIndex;

    public Event(Event? other)
    {
        if (other is null)
        {
            throw new ArgumentException("Event to copy from is null.");
        }
        CopyFrom(other);
    }

    /// <summary>The event that is being handled.</summary>
    public static Event? current { get; set; }

    /// <summary>
    /// Reads the same field as type, so it too is Used after a call of Use.
    /// </summary>
    public EventType rawType => _type;

    public EventType type
    {
        get => _type;
        set => _type = value;
    }

    /// <summary>In pixels from the lower left corner.</summary>
    public Vector2 mousePosition { get; set; }

    public Vector2 delta { get; set; }

    public int button { get; set; }

    public EventModifiers modifiers { get; set; }

    public float pressure { get; set; }

    public int clickCount { get; set; }

    public char character { get; set; }

    public KeyCode keyCode { get; set; }

    public int displayIndex { get; set; }

    public string? commandName { get; set; } = "";

    public bool shift
    {
        get => Has(EventModifiers.Shift);
        set => Set(EventModifiers.Shift, value);
    }

    public bool control
    {
        get => Has(EventModifiers.Control);
        set => Set(EventModifiers.Control, value);
    }

    public bool alt
    {
        get => Has(EventModifiers.Alt);
        set => Set(EventModifiers.Alt, value);
    }

    public bool command
    {
        get => Has(EventModifiers.Command);
        set => Set(EventModifiers.Command, value);
    }

    public bool capsLock
    {
        get => Has(EventModifiers.CapsLock);
        set => Set(EventModifiers.CapsLock, value);
    }

    public bool numeric
    {
        get => Has(EventModifiers.Numeric);
        set => Set(EventModifiers.Numeric, value);
    }

    public bool functionKey => Has(EventModifiers.FunctionKey);

    public bool isKey => type is EventType.KeyDown or EventType.KeyUp;

    public bool isMouse => type is EventType.MouseDown or EventType.MouseUp or EventType.MouseMove or EventType.MouseDrag
        or EventType.ContextClick or EventType.MouseEnterWindow or EventType.MouseLeaveWindow;

    public bool isScrollWheel => type == EventType.ScrollWheel;

    /// <summary>The same for all controls: none captures events here.</summary>
    public EventType GetTypeForControl(int controlID) => type;

    public void Use() => type = EventType.Used;

    /// <summary>Removes the next event of this frame from the queue, and copies it to the parameter if that isn't null.</summary>
    public static bool PopEvent(Event? outEvent)
    {
        // Without an accessible queue the result is the same as for an empty one.
        if (Queue?.TryDequeue() is not { } next)
        {
            return false;
        }
        // With a null parameter the event is still removed, and the result is true.
        outEvent?.CopyFrom(next);
        return true;
    }

    public static int GetEventCount() => Queue?.count ?? 0;

    /// <summary>
    /// Creates a key press from a text: symbols for the modifiers (<c>#</c> Shift, <c>^</c> Control, <c>&amp;</c> Alt, <c>%</c> Command), then a
    /// character or the name of a key.
    /// </summary>
    public static Event? KeyboardEvent(string? key)
    {
        if (key is null)
        {
            return null;
        }
        var result = new Event { type = EventType.KeyDown };
        var at = 0;
        // The last character is never read as a modifier, so "^" alone is the key itself. In
        // "^left" the loop adds Control, stops at 'l' and leaves "left"; in "#^a" it adds both
        // modifiers and leaves "a".
        for (; at < key.Length - 1; at++)
        {
            var modifier = key[at] switch
            {
                '#' => EventModifiers.Shift,
                '^' => EventModifiers.Control,
                '&' => EventModifiers.Alt,
                '%' => EventModifiers.Command,
                _ => EventModifiers.None,
            };
            if (modifier == EventModifiers.None)
            {
                break;
            }
            result.modifiers |= modifier;
        }
        var name = key[at..];
        if (name.Length == 1)
        {
            // The character keeps its case while the key code doesn't: "A" gives 'A' with
            // KeyCode.A, and Shift isn't added.
            result.character = name[0];
            result.keyCode = (KeyCode)char.ToLowerInvariant(name[0]);
        }
        else
        {
            // An unknown name or an empty text ends up here and gives KeyCode.None with no
            // character.
            result.keyCode = KeyNames.Find(name);
            result.character = result.keyCode switch
            {
                KeyCode.Return => '\n',
                KeyCode.Tab => '\t',
                KeyCode.Space => ' ',
                _ => default,
            };
        }
        return result;
    }

    /// <summary>
    /// Copies each settable property, so the target keeps nothing of its former event. A new
    /// property must be added here too, or PopEvent and the copying constructor would lose it.
    /// </summary>
    internal void CopyFrom(Event other)
    {
        type = other.type;
        mousePosition = other.mousePosition;
        delta = other.delta;
        button = other.button;
        modifiers = other.modifiers;
        pressure = other.pressure;
        clickCount = other.clickCount;
        character = other.character;
        keyCode = other.keyCode;
        displayIndex = other.displayIndex;
        commandName = other.commandName;
    }

    /// <summary>Plug-ins only get events while an object that they may see is selected.</summary>
    private static UI.TextFieldEventQueue? Queue => Object.scriptContext.sandbox is { } sandbox
        && !(EventSystems.EventSystem.current?.currentSelectedGameObject is { } selected && sandbox.CanSee(selected)) ? null
            : UI.UIModule.current?.textFieldEvents;

    /// <summary>
    /// Without this value, a new event would be a MouseDown, which is 0.
    /// </summary>
    private EventType _type = EventType.Ignore;

    private bool Has(EventModifiers modifier) => (modifiers & modifier) != 0;

    /// <summary>
    /// Turning Shift off in Shift with Control (3) leaves Control (2), as the other bits stay.
    /// </summary>
    private void Set(EventModifiers modifier, bool on) => modifiers = on ? modifiers | modifier : modifiers & ~modifier;
}
