namespace EngineApi;

/// <summary>
/// Queues the events of input devices and hands them out frame by frame. A key that is pressed and released within one frame is
/// held for that frame and released in the next, so that no press is missed. Tests and tools simulate input here.
/// </summary>
public sealed class InputModule : EngineModule
{
    private readonly List<InputEvent> _waiting = [];
    private readonly List<IInputSource> _sources = [];

    internal InputState state { get; } = new();

    /// <summary>When there was input last.</summary>
    internal double lastInput { get; private set; }

    public void AddSource(IInputSource source) => _sources.Add(source);

    public void Press(KeyCode key) => _waiting.Add(new(InputEventKind.KeyDown, (int)key));

    public void Release(KeyCode key) => _waiting.Add(new(InputEventKind.KeyUp, (int)key));

    /// <summary>Positions are in pixels from the lower left corner.</summary>
    public void MoveMouse(Vector2 place) => _waiting.Add(new(InputEventKind.MouseMove, 0, place));

    public void Scroll(Vector2 amount) => _waiting.Add(new(InputEventKind.Scroll, 0, amount));

    /// <summary>Moves the mouse there, presses the left button and lets it go in the next frame.</summary>
    public void Click(Vector2 place)
    {
        MoveMouse(place);
        Press(KeyCode.Mouse0);
        Release(KeyCode.Mouse0);
    }

    public void Type(string text)
    {
        foreach (var character in text)
        {
            _waiting.Add(new(InputEventKind.Text, character));
        }
    }

    /// <summary>Adds another finger; finger 0 is the mouse.</summary>
    public void PutFinger(int finger, Vector2 place) => _waiting.Add(new(InputEventKind.FingerDown, finger, place));

    public void MoveFinger(int finger, Vector2 place) => _waiting.Add(new(InputEventKind.FingerMove, finger, place));

    public void LiftFinger(int finger) => _waiting.Add(new(InputEventKind.FingerUp, finger));

    /// <summary>The remaining releases have no effect.</summary>
    internal void ForgetHammering(Func<KeyCode, Vector2, bool> isHammered)
    {
        for (var i = _waiting.Count - 1; i >= 0; i--)
        {
            if (_waiting[i] is { Kind: InputEventKind.KeyDown } press && _waiting.LastIndexOf(press) > i && isHammered((KeyCode)press.Code, MouseAt(i)))
            {
                _waiting.RemoveAt(i);
            }
        }
    }

    protected internal override void BeginFrame()
    {
        foreach (var source in _sources)
        {
            source.Read(this);
        }
        lastInput = _waiting.Count > 0 ? Time.unscaledTime : lastInput;
        state.BeginFrame();
        var done = 0;
        while (done < _waiting.Count && state.Apply(_waiting[done]))
        {
            done++;
        }
        _waiting.RemoveRange(0, done);
        state.FinishFrame();
    }

    protected internal override void FixedStep() => state.EndStep();

    /// <summary>The position of the mouse at that event.</summary>
    private Vector2 MouseAt(int waiting)
    {
        var move = _waiting.FindLastIndex(waiting, static earlier => earlier.Kind == InputEventKind.MouseMove);
        return move < 0 ? state.mousePosition : _waiting[move].Place;
    }
}
