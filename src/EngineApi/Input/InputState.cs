using System.Collections;

namespace EngineApi;

/// <summary>The held keys and touches, their changes and the typed text of one frame.</summary>
internal sealed class InputState
{
    // Scripts may query any key code, including those of joysticks.
    private const int KeyCount = 512;
    private const int MouseFinger = 0;

    private readonly BitArray _held = new(KeyCount);
    private readonly List<Touch> _touches = [];
    private readonly KeyEdges _frameEdges = new(KeyCount);
    private readonly KeyEdges _stepEdges = new(KeyCount);
    private readonly List<char> _typedCharacters = [];

    public Vector2 mousePosition { get; private set; }

    public Vector2 scroll { get; private set; }

    public IReadOnlyList<Touch> touches => _touches;

    public bool isMultiTouchEnabled { get; set; } = true;

    public string typedText { get; private set; } = "";

    /// <summary>Whether a control has handled the back key. Stays set until the key is pressed again.</summary>
    public bool isBackKeyUsed { get; set; }

    public bool anyHeld => _held.HasAnySet();

    public bool IsHeld(KeyCode key) => _held[(int)key];

    /// <summary>The changes of this frame, or those that no physics step has seen yet.</summary>
    public KeyEdges GetEdges(bool inStep) => inStep ? _stepEdges : _frameEdges;

    public void BeginFrame()
    {
        _frameEdges.Clear();
        scroll = Vector2.zero;
        typedText = "";
        _typedCharacters.Clear();
        _touches.RemoveAll(static touch => touch.phase == TouchPhase.Ended);
        for (var i = 0; i < _touches.Count; i++)
        {
            _touches[i] = _touches[i] with { phase = TouchPhase.Stationary, deltaPosition = Vector2.zero };
        }
    }

    public void EndStep() => _stepEdges.Clear();

    /// <summary>False if the event has to wait for the next frame, because this frame couldn't show both it and an earlier event.</summary>
    public bool Apply(in InputEvent inputEvent)
    {
        switch (inputEvent.Kind)
        {
            case InputEventKind.Text when WasEditingKeyPressed:
            case InputEventKind.KeyDown when inputEvent.Code != (int)KeyCode.Escape && UI.InputField.focused is not null && WasEditingKeyPressed:
                // Text fields get the characters of a frame before its keys, and those in a fixed order. Escape mustn't wait: if an arrow key had left the
                // field meanwhile, it would close the pop-up.
                return false;
            case InputEventKind.KeyDown:
                return SetKey(inputEvent.Code, true);
            case InputEventKind.KeyUp:
                return SetKey(inputEvent.Code, false);
            case InputEventKind.MouseMove when inputEvent.Position != mousePosition && HasMouseButtonChanged:
                // A click has to keep the position that the mouse had at that moment.
                return false;
            case InputEventKind.MouseMove:
                mousePosition = inputEvent.Position;
                MoveFinger(MouseFinger, inputEvent.Position);
                return true;
            case InputEventKind.Scroll:
                scroll += inputEvent.Position;
                return true;
            case InputEventKind.FingerDown:
                return AddFinger(inputEvent.Code, inputEvent.Position);
            case InputEventKind.FingerMove:
                MoveFinger(inputEvent.Code, inputEvent.Position);
                return true;
            case InputEventKind.FingerUp:
                return LiftFinger(inputEvent.Code);
            default:
                _typedCharacters.Add((char)inputEvent.Code);
                return true;
        }
    }

    public void UpdateTypedText()
    {
        if (_typedCharacters.Count > 0)
        {
            typedText = new string(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_typedCharacters));
        }
    }

    /// <summary>Without a text field, these keys may lead into one. Those of a fight don't, and mustn't hold up others.</summary>
    private bool WasEditingKeyPressed => Array.Exists(UI.TextFieldEventQueue.editingKeys, key =>
        _frameEdges.WasPressed((int)key) && (UI.InputField.focused is not null || EventSystems.EventSystem.isGameKey?.Invoke(key) != true));

    private bool HasMouseButtonChanged =>
        _frameEdges.HasChanged((int)KeyCode.Mouse0) || _frameEdges.HasChanged((int)KeyCode.Mouse1) || _frameEdges.HasChanged((int)KeyCode.Mouse2);

    private bool SetKey(int key, bool down)
    {
        if (_held[key] == down)
        {
            return true;
        }
        // Ctrl+Z stays Ctrl+Z if Ctrl is released in the frame in which Z was pressed.
        if (_frameEdges.HasChanged(key) || !down && _frameEdges.anyDown && (KeyCode)key is >= KeyCode.RightShift and <= KeyCode.LeftCommand)
        {
            return false;
        }
        if (key == (int)KeyCode.Mouse0 && !(down ? AddFinger(MouseFinger, mousePosition) : LiftFinger(MouseFinger)))
        {
            return false;
        }
        isBackKeyUsed &= !(down && key == (int)KeyCode.Escape);
        _held[key] = down;
        _frameEdges.Add(key, down);
        _stepEdges.Add(key, down);
        return true;
    }

    private bool AddFinger(int finger, Vector2 position)
    {
        var i = IndexOf(finger);
        if (i >= 0)
        {
            // If the finger's last touch ended in this frame, the new one begins in the next.
            return _touches[i].phase != TouchPhase.Ended;
        }
        if (!isMultiTouchEnabled && _touches.Count > 0)
        {
            return true;
        }
        _touches.Add(new Touch(finger, TouchPhase.Began, position, Vector2.zero));
        return true;
    }

    private void MoveFinger(int finger, Vector2 position)
    {
        var i = IndexOf(finger);
        if (i < 0 || _touches[i].phase == TouchPhase.Ended || _touches[i].position == position)
        {
            return;
        }
        var touch = _touches[i];
        _touches[i] = touch with
        {
            phase = touch.phase == TouchPhase.Began ? TouchPhase.Began : TouchPhase.Moved,
            deltaPosition = touch.deltaPosition + position - touch.position,
            position = position,
        };
    }

    private bool LiftFinger(int finger)
    {
        var i = IndexOf(finger);
        if (i < 0)
        {
            return true;
        }
        if (_touches[i].phase == TouchPhase.Began)
        {
            return false;
        }
        _touches[i] = _touches[i] with { phase = TouchPhase.Ended };
        return true;
    }

    private int IndexOf(int finger) => _touches.FindIndex(touch => touch.fingerId == finger);
}
