using System.Runtime.InteropServices;
using System.Text;
using static EngineApi.Sdl;

namespace EngineApi;

/// <summary>Passes on what happens to the open window's keyboard, mouse and touch screen, in the same order.</summary>
internal sealed unsafe class WindowInput(DesktopWindow window, InputModule input)
{
    private const int SizeChanged = 6;
    private const int FocusGained = 12;
    private const int FocusLost = 13;

    private static readonly (SdlEvent.Modifiers Flag, KeyCode Key)[] s_modifiers =
        [(SdlEvent.Modifiers.Shift, KeyCode.LeftShift), (SdlEvent.Modifiers.Control, KeyCode.LeftControl)];

    private readonly WindowTouches _touches = new(window, input);

    /// <summary>Keys that were released while the player types. They count until the end of the frame, so they don't delay the rest of the input.</summary>
    private readonly HashSet<KeyCode> _typedKeys = [];

    /// <summary>The field that is being typed into.</summary>
    private UI.InputField? _textField;
    private Rect _textArea;

    /// <summary>The keys that the input method has kept, by the system's code, with the time of the last press.</summary>
    private readonly Dictionary<int, (int Scancode, uint Time)> _keptKeys = [];
    private X11InputMethod.KeyEvent _systemKey;

    /// <summary>Whether the input method keeps the system's last key for now.</summary>
    private bool _isKept;

    /// <summary>The last key that was pressed or released.</summary>
    private SdlEvent _lastKey;

    /// <summary>Whether the window was closed, perhaps while the game was still starting.</summary>
    public bool isClosed { get; private set; }

    /// <summary>Reads all events since the last frame.</summary>
    public void Read()
    {
        FollowTextField();
        while (SDL_PollEvent(out var next) != 0)
        {
            Pass(next);
        }
        ReadInputMethod();
        foreach (var key in _typedKeys)
        {
            input.Release(key);
        }
        _typedKeys.Clear();
    }

    /// <summary>Without a text field the input method gets no keys: those pressed in a fight would open its candidate list.</summary>
    private void FollowTextField()
    {
        var field = UI.InputField.focused;
        if (!ReferenceEquals(_textField, field))
        {
            (_textField, _textArea) = (field, default);
            // Otherwise the next field would begin with an unfinished word.
            window.inputMethod?.Stop();
            SDL_StopTextInput();
            if (field is not null)
            {
                SDL_StartTextInput();
                StartInputMethod();
            }
        }
        if (field?.screenRect is { } area && area != _textArea)
        {
            _textArea = area;
            window.SetTextArea(area);
        }
    }

    private void StartInputMethod()
    {
        // In the background it would take the input method away from another program.
        if (_textField is not null && window.isFocused)
        {
            window.inputMethod?.Start();
        }
    }

    private void Pass(in SdlEvent next)
    {
        switch (next.Type)
        {
            case SdlEvent.Kind.System:
                ReadInputMethod();
                _systemKey = next.System->Event;
                _isKept = window.inputMethod!.TryOffer(_systemKey);
                break;
            case SdlEvent.Kind.Quit:
                isClosed = true;
                break;
            case SdlEvent.Kind.KeyDown:
                if (_isKept && next.IsRepeated == 0)
                {
                    _keptKeys[_systemKey.Code] = (next.Scancode, _systemKey.Time);
                }
                if (!_isKept || !IsCommand(next))
                {
                    Press(next);
                }
                break;
            case SdlEvent.Kind.KeyUp:
                // Text that comes now is from an input method, which players often turn on by Ctrl and Space.
                _lastKey = next;
                var released = WindowKeys.Translate(next.Scancode);
                Release(released);
                if (released is >= KeyCode.Numlock and <= KeyCode.LeftCommand)
                {
                    // Players switch the layout by keys like these.
                    window.FollowKeyboardLayout();
                }
                break;
            case SdlEvent.Kind.TextInput when !_isKept:
                fixed (byte* text = next.Text)
                {
                    Type(Marshal.PtrToStringUTF8((nint)text)!);
                }
                break;
            // SDL moves the mouse along with the first finger, but WindowTouches passes that on, like the other fingers.
            case SdlEvent.Kind.MouseMotion or SdlEvent.Kind.ButtonDown or SdlEvent.Kind.ButtonUp when next.Mouse == SdlEvent.FingerMouse:
                break;
            case SdlEvent.Kind.MouseMotion:
                input.MoveMouse(window.GetPixel(next.MouseX, next.MouseY));
                break;
            case SdlEvent.Kind.ButtonDown or SdlEvent.Kind.ButtonUp:
                input.MoveMouse(window.GetPixel(next.MouseX, next.MouseY));
                SetKey(WindowKeys.TranslateButton(next.Button), next.Type == SdlEvent.Kind.ButtonDown);
                break;
            case SdlEvent.Kind.Wheel:
                input.Scroll(new(-next.ScrollX, next.ScrollY));
                break;
            case SdlEvent.Kind.Window when next.WindowChange == SizeChanged:
                // The mouse may rest, but it is farther from the lower edge now.
                SDL_GetMouseState(out var x, out var y);
                input.MoveMouse(window.GetPixel(x, y));
                break;
            case SdlEvent.Kind.Window when next.WindowChange == FocusGained:
                StartInputMethod();
                window.FollowKeyboardLayout();
                break;
            case SdlEvent.Kind.Window when next.WindowChange == FocusLost:
                window.inputMethod?.Stop();
                window.ReleaseMouse();
                break;
            case SdlEvent.Kind.FingerDown or SdlEvent.Kind.FingerUp or SdlEvent.Kind.FingerMotion:
                _touches.Pass(next);
                break;
        }
    }

    /// <summary>Other keys only type, or do nothing by themselves, like Shift.</summary>
    private static bool IsCommand(in SdlEvent key) => WindowKeys.Translate(key.Scancode) is not (>= KeyCode.RightShift and <= KeyCode.LeftCommand) and var code
        && ((key.HeldModifiers & SdlEvent.Modifiers.Control) != 0 || code is < KeyCode.Space or >= KeyCode.Delete);

    private static bool IsUp(KeyCode key) => SDL_GetKeyboardState(null)[WindowKeys.FindScancode(key)] == 0;

    private void ReadInputMethod()
    {
        while (window.inputMethod?.TryRead() is (var returned, var text))
        {
            if (returned.Code == 0)
            {
                input.Type(text);
                continue;
            }
            var (scancode, time) = _keptKeys.GetValueOrDefault(returned.Code);
            _lastKey = new() { Scancode = scancode, HeldModifiers = returned.HeldModifiers };
            // Text fields repeat held keys themselves. Keys that the input method simulates have no time.
            if (IsCommand(_lastKey) && (returned.Time == 0 || (int)(returned.Time - time) <= 0 || !IsUp(WindowKeys.Translate(scancode))))
            {
                PressLate(_lastKey);
            }
            Type(text);
        }
    }

    /// <summary>Presses a key with its own modifiers: Ctrl+A stays Ctrl+A if both are released by now, and Home isn't Shift+Home if Shift came later.</summary>
    private void PressLate(in SdlEvent key)
    {
        foreach (var (flag, modifier) in s_modifiers)
        {
            SetKey(modifier, (key.HeldModifiers & flag) != 0);
        }
        var code = WindowKeys.Translate(key.Scancode);
        _typedKeys.Remove(code);
        Press(key);
        if (IsUp(code))
        {
            Release(code);
        }
        foreach (var (_, modifier) in s_modifiers)
        {
            SetKey(modifier, !IsUp(modifier));
        }
    }

    private void Type(string text)
    {
        if (!IsCommand(text))
        {
            input.Type(text);
        }
    }

    /// <summary>Ctrl makes each letter a command, also a Russian one. Alt does so with a key's own letter, but AltGr types others.</summary>
    private bool IsCommand(string text)
    {
        const SdlEvent.Modifiers Others = SdlEvent.Modifiers.Alt | SdlEvent.Modifiers.Command;
        var held = _lastKey.HeldModifiers;
        return (held & SdlEvent.Modifiers.Control) != 0
            || (held & Others) != 0 && Rune.TryCreate(SDL_GetKeyFromScancode(_lastKey.Scancode), out var letter)
                && text.Equals(letter.ToString(), StringComparison.OrdinalIgnoreCase);
    }

    private void Press(in SdlEvent key)
    {
        _lastKey = key;
        var code = WindowKeys.Translate(key.Scancode);
        if (key.IsRepeated == 0 && !_typedKeys.Remove(code))
        {
            SetKey(code, true);
        }
        // Whoever opens a text field by a key may already have typed on when it is open.
        const SdlEvent.Modifiers Commands = SdlEvent.Modifiers.Control | SdlEvent.Modifiers.Alt | SdlEvent.Modifiers.Command;
        if (_textField is null && (key.HeldModifiers & Commands) == 0
            && Rune.TryCreate(SDL_GetKeyFromScancode(key.Scancode), out var character) && !Rune.IsControl(character))
        {
            input.Type(((key.HeldModifiers & SdlEvent.Modifiers.Shift) == 0 ? character : Rune.ToUpperInvariant(character)).ToString());
        }
    }

    private void Release(KeyCode key)
    {
        if (_textField is not null && key is >= KeyCode.Space and < KeyCode.Delete or KeyCode.LeftShift or KeyCode.RightShift)
        {
            _typedKeys.Add(key);
        }
        else
        {
            SetKey(key, false);
        }
    }

    private void SetKey(KeyCode key, bool isDown)
    {
        if (key == KeyCode.None)
        {
            return;
        }
        if (isDown)
        {
            input.Press(key);
        }
        else
        {
            input.Release(key);
        }
    }
}
