using Raylib_cs;

namespace EngineApi;

/// <summary>Translates the window library's keys to those of the engine.</summary>
internal static class WindowKeys
{
    /// <summary>All keys of the window library that the engine knows.</summary>
    public static readonly (KeyboardKey Key, KeyCode Code)[] all =
        [.. Enum.GetValues<KeyboardKey>().Distinct().Select(key => (key, Translate(key))).Where(pair => pair.Item2 != KeyCode.None)];

    public static KeyCode Translate(KeyboardKey key) => key switch
    {
        >= KeyboardKey.A and <= KeyboardKey.Z => KeyCode.A + (key - KeyboardKey.A),
        >= KeyboardKey.Kp0 and <= KeyboardKey.Kp9 => KeyCode.Keypad0 + (key - KeyboardKey.Kp0),
        >= KeyboardKey.F1 and <= KeyboardKey.F12 => KeyCode.F1 + (key - KeyboardKey.F1),
        // For the rest of this range, both enumerations use the codes of the characters.
        >= KeyboardKey.Space and <= KeyboardKey.Grave => (KeyCode)key,
        KeyboardKey.Escape => KeyCode.Escape,
        KeyboardKey.Enter => KeyCode.Return,
        KeyboardKey.Tab => KeyCode.Tab,
        KeyboardKey.Backspace => KeyCode.Backspace,
        KeyboardKey.Insert => KeyCode.Insert,
        KeyboardKey.Delete => KeyCode.Delete,
        KeyboardKey.Right => KeyCode.RightArrow,
        KeyboardKey.Left => KeyCode.LeftArrow,
        KeyboardKey.Down => KeyCode.DownArrow,
        KeyboardKey.Up => KeyCode.UpArrow,
        KeyboardKey.PageUp => KeyCode.PageUp,
        KeyboardKey.PageDown => KeyCode.PageDown,
        KeyboardKey.Home => KeyCode.Home,
        KeyboardKey.End => KeyCode.End,
        KeyboardKey.CapsLock => KeyCode.CapsLock,
        KeyboardKey.ScrollLock => KeyCode.ScrollLock,
        KeyboardKey.NumLock => KeyCode.Numlock,
        KeyboardKey.PrintScreen => KeyCode.Print,
        KeyboardKey.Pause => KeyCode.Pause,
        KeyboardKey.LeftShift => KeyCode.LeftShift,
        KeyboardKey.RightShift => KeyCode.RightShift,
        KeyboardKey.LeftControl => KeyCode.LeftControl,
        KeyboardKey.RightControl => KeyCode.RightControl,
        KeyboardKey.LeftAlt => KeyCode.LeftAlt,
        KeyboardKey.RightAlt => KeyCode.RightAlt,
        KeyboardKey.LeftSuper => KeyCode.LeftCommand,
        KeyboardKey.RightSuper => KeyCode.RightCommand,
        KeyboardKey.KeyboardMenu => KeyCode.Menu,
        KeyboardKey.KpDecimal => KeyCode.KeypadPeriod,
        KeyboardKey.KpDivide => KeyCode.KeypadDivide,
        KeyboardKey.KpMultiply => KeyCode.KeypadMultiply,
        KeyboardKey.KpSubtract => KeyCode.KeypadMinus,
        KeyboardKey.KpAdd => KeyCode.KeypadPlus,
        KeyboardKey.KpEnter => KeyCode.KeypadEnter,
        KeyboardKey.KpEqual => KeyCode.KeypadEquals,
        _ => KeyCode.None,
    };
}
