namespace EngineApi;

/// <summary>
/// Keys, mouse, touches and typed text of this frame. "Down" and "Up" are true for one frame only; in FixedUpdate they are true in
/// the one physics step that follows the change, so a press is neither lost nor seen twice when steps and frames don't coincide.
/// </summary>
public static class Input
{
    private static InputState State => Engine.current.Get<InputModule>().state;

    private static KeyEdges Edges => State.GetEdges(Engine.current.clock.inFixedStep);

    /// <summary>Pixels from the lower left corner.</summary>
    public static Vector2 mousePosition => State.mousePosition;

    public static Vector2 mouseScrollDelta => State.scroll;

    public static int touchCount => State.touches.Count;

    public static IReadOnlyList<Touch> touches => State.touches;

    /// <summary>If false, a finger that goes down while another one is on the screen is ignored.</summary>
    public static bool multiTouchEnabled
    {
        get => State.isMultiTouchEnabled;
        set => State.isMultiTouchEnabled = value;
    }

    /// <summary>The characters typed in this frame, without Return and Backspace, which are keys.</summary>
    public static string inputString => State.typedText;

    /// <summary>Whether any key or mouse button is held.</summary>
    public static bool anyKey => State.anyHeld;

    public static bool anyKeyDown => Edges.anyDown;

    /// <summary>Whether Escape, the back key, was released and no control has handled it.</summary>
    public static bool backKeyUp => GetKeyUp(KeyCode.Escape) && !State.isBackKeyUsed;

    public static bool GetKey(KeyCode key) => State.IsHeld(key);

    public static bool GetKeyDown(KeyCode key) => Edges.WasPressed((int)key);

    public static bool GetKeyUp(KeyCode key) => Edges.WasReleased((int)key);

    public static bool GetMouseButton(int button) => GetKey(KeyCode.Mouse0 + button);

    public static bool GetMouseButtonDown(int button) => GetKeyDown(KeyCode.Mouse0 + button);

    public static bool GetMouseButtonUp(int button) => GetKeyUp(KeyCode.Mouse0 + button);

    public static Touch GetTouch(int index) => State.touches[index];

    /// <summary>Key presses that come faster than frames are queued. This drops all queued presses of a key except for the last.</summary>
    /// <param name="shouldDrop">Whether to drop presses of this key, with the mouse at this position.</param>
    public static void DropQueuedPresses(Func<KeyCode, Vector2, bool> shouldDrop) => Engine.current.Get<InputModule>().DropQueuedPresses(shouldDrop);

    /// <summary>Call this after the back key has closed something small, like an open list: nothing else must react to it. Ignored for plug-ins.</summary>
    public static void ConsumeBackKey() => State.isBackKeyUsed |= Object.scriptContext.sandbox is null;
}
