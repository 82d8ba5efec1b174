namespace EngineApi;

/// <summary>
/// Collects what happens at the devices and gives it out frame by frame. A key that is pressed and released within one frame is
/// held for that frame and released in the next, so that nobody misses it. Tests and tools press keys here themselves.
/// </summary>
public sealed class InputModule : EngineModule
{
    /// <summary>In pixels. A hand that hammers a button of the mouse moves it a little.</summary>
    private const float SamePlace = 10;

    private readonly List<InputEvent> _waiting = [];
    private readonly List<IInputSource> _sources = [];

    internal InputState state { get; } = new();

    /// <summary>When the player last did anything.</summary>
    internal double lastInput { get; private set; }

    public void AddSource(IInputSource source) => _sources.Add(source);

    public void Press(KeyCode key) => _waiting.Add(new(InputEventKind.KeyDown, (int)key));

    public void Release(KeyCode key) => _waiting.Add(new(InputEventKind.KeyUp, (int)key));

    /// <summary>Places are in pixels from the lower left corner.</summary>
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

    /// <summary>Further fingers; finger 0 is the mouse.</summary>
    public void PutFinger(int finger, Vector2 place) => _waiting.Add(new(InputEventKind.FingerDown, finger, place));

    public void MoveFinger(int finger, Vector2 place) => _waiting.Add(new(InputEventKind.FingerMove, finger, place));

    public void LiftFinger(int finger) => _waiting.Add(new(InputEventKind.FingerUp, finger));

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
        ForgetHammering();
        state.FinishFrame();
    }

    protected internal override void FixedStep() => state.EndStep();

    /// <summary>
    /// Of taps on one key that come faster than frames only the last waits, or a fighter would go on long after their player has stopped. Where another key
    /// comes between, each counts, and so do clicks at different places and all that changes a text.
    /// </summary>
    private void ForgetHammering()
    {
        if (UI.InputField.focused is not null)
        {
            return;
        }
        for (var i = _waiting.Count - 1; i >= 0; i--)
        {
            if (_waiting[i] is { Kind: InputEventKind.KeyDown } tap && Next(i) is > 0 and var up && _waiting[up] == tap with { Kind = InputEventKind.KeyUp }
                && Next(up) is > 0 and var again && _waiting[again] == tap
                && ((KeyCode)tap.Code is < KeyCode.Mouse0 or > KeyCode.Mouse6 || IsStill(i, again)))
            {
                _waiting.RemoveAt(up);
                _waiting.RemoveAt(i);
            }
        }
    }

    /// <summary>-1 for nothing. Keys type letters, too.</summary>
    private int Next(int after) => _waiting.FindIndex(after + 1, static later => later.Kind is not (InputEventKind.Text or InputEventKind.MouseMove));

    /// <summary>Whether the mouse stays about there. A stroke may end where it has begun.</summary>
    private bool IsStill(int from, int to)
    {
        var before = _waiting.FindLastIndex(from, static earlier => earlier.Kind == InputEventKind.MouseMove);
        var place = before < 0 ? state.mousePosition : _waiting[before].Place;
        return _waiting.FindIndex(from, to - from, later =>
            later.Kind == InputEventKind.MouseMove && (later.Place - place).sqrMagnitude >= SamePlace * SamePlace) < 0;
    }
}
