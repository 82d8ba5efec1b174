namespace EngineApi;

/// <summary>
/// Queues the events of input devices and hands them out frame by frame. A key that is pressed and released within one frame is
/// held for that frame and released in the next, so that no press is missed. Tests and tools simulate input here.
/// </summary>
public sealed class InputModule : EngineModule
{
    private readonly List<InputEvent> _queue = [];
    private readonly List<IInputSource> _sources = [];

    internal InputState state { get; } = new();

    /// <summary>The time of the last input.</summary>
    internal double lastInputTime { get; private set; }

    public void AddSource(IInputSource source) => _sources.Add(source);

    public void Press(KeyCode key) => _queue.Add(new(InputEventKind.KeyDown, (int)key));

    public void Release(KeyCode key) => _queue.Add(new(InputEventKind.KeyUp, (int)key));

    /// <summary>Positions are in pixels from the lower left corner.</summary>
    public void MoveMouse(Vector2 position) => _queue.Add(new(InputEventKind.MouseMove, 0, position));

    public void Scroll(Vector2 amount) => _queue.Add(new(InputEventKind.Scroll, 0, amount));

    /// <summary>Moves the mouse there, presses the left button and lets it go in the next frame.</summary>
    public void Click(Vector2 position)
    {
        MoveMouse(position);
        Press(KeyCode.Mouse0);
        Release(KeyCode.Mouse0);
    }

    public void Type(string text)
    {
        foreach (var character in text)
        {
            _queue.Add(new(InputEventKind.Text, character));
        }
    }

    /// <summary>Adds another finger; finger 0 is the mouse.</summary>
    public void AddFinger(int finger, Vector2 position) => _queue.Add(new(InputEventKind.FingerDown, finger, position));

    public void MoveFinger(int finger, Vector2 position) => _queue.Add(new(InputEventKind.FingerMove, finger, position));

    public void LiftFinger(int finger) => _queue.Add(new(InputEventKind.FingerUp, finger));

    /// <summary>
    /// Drops the queued presses that <paramref name="shouldDrop"/> chooses, except for the last of each key. Their releases stay queued, but have no effect.
    /// </summary>
    internal void DropQueuedPresses(Func<KeyCode, Vector2, bool> shouldDrop)
    {
        for (var i = _queue.Count - 1; i >= 0; i--)
        {
            if (_queue[i] is { Kind: InputEventKind.KeyDown } press && _queue.LastIndexOf(press) > i && shouldDrop((KeyCode)press.Code, GetMousePosition(i)))
            {
                _queue.RemoveAt(i);
            }
        }
    }

    protected internal override void BeginFrame()
    {
        foreach (var source in _sources)
        {
            source.Read(this);
        }
        lastInputTime = _queue.Count > 0 ? Time.unscaledTime : lastInputTime;
        state.BeginFrame();
        var processed = 0;
        while (processed < _queue.Count && state.Apply(_queue[processed]))
        {
            processed++;
        }
        _queue.RemoveRange(0, processed);
        state.UpdateTypedText();
    }

    protected internal override void FixedStep() => state.EndStep();

    /// <summary>The position of the mouse when the event occurs.</summary>
    private Vector2 GetMousePosition(int eventIndex)
    {
        var move = _queue.FindLastIndex(eventIndex, static queuedEvent => queuedEvent.Kind == InputEventKind.MouseMove);
        return move < 0 ? state.mousePosition : _queue[move].Position;
    }
}
