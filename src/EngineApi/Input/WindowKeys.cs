/*
 * Turns scancodes and button numbers into KeyCode values through two fixed switches, and goes back
 * from a key to its scancode through a table computed once from the first switch. WindowInput
 * translates each key and button event here, and uses the way back to look a key up in SDL's
 * keyboard state. Numbers without a counterpart become KeyCode.None, which WindowInput.SetKey
 * ignores.
 */
namespace EngineApi;

/// <summary>Translates the window's keys, which have the numbers of USB keyboards, and its mouse buttons to those of the engine.</summary>
internal static class WindowKeys
{
    /// <summary>
    /// Tries each scancode from 0 to 255, so a key added to Translate within that range is found
    /// here too. Both 49 and 50 give Backslash; DistinctBy keeps the first, 49, since ToDictionary
    /// would throw on the duplicate key.
    /// </summary>
    private static readonly Dictionary<KeyCode, int> s_scancodes =
        Enumerable.Range(0, 256).Where(static scancode => Translate(scancode) != KeyCode.None).DistinctBy(Translate).ToDictionary(Translate);

    /// <summary>
    /// The ranges count on KeyCode members that follow one another: 29 gives A + 25, which is Z.
    /// Digits start at 1, so 38 is Alpha9 and 0 needs its own case, 39.
    /// </summary>
    public static KeyCode Translate(int scancode) => scancode switch
    {
        >= 4 and <= 29 => KeyCode.A + (scancode - 4),
        >= 30 and <= 38 => KeyCode.Alpha1 + (scancode - 30),
        39 => KeyCode.Alpha0,
        40 => KeyCode.Return,
        41 => KeyCode.Escape,
        42 => KeyCode.Backspace,
        43 => KeyCode.Tab,
        44 => KeyCode.Space,
        45 => KeyCode.Minus,
        46 => KeyCode.Equals,
        47 => KeyCode.LeftBracket,
        48 => KeyCode.RightBracket,
        49 or 50 => KeyCode.Backslash,
        51 => KeyCode.Semicolon,
        52 => KeyCode.Quote,
        53 => KeyCode.BackQuote,
        54 => KeyCode.Comma,
        55 => KeyCode.Period,
        56 => KeyCode.Slash,
        57 => KeyCode.CapsLock,
        >= 58 and <= 69 => KeyCode.F1 + (scancode - 58),
        70 => KeyCode.Print,
        71 => KeyCode.ScrollLock,
        72 => KeyCode.Pause,
        73 => KeyCode.Insert,
        74 => KeyCode.Home,
        75 => KeyCode.PageUp,
        76 => KeyCode.Delete,
        77 => KeyCode.End,
        78 => KeyCode.PageDown,
        79 => KeyCode.RightArrow,
        80 => KeyCode.LeftArrow,
        81 => KeyCode.DownArrow,
        82 => KeyCode.UpArrow,
        83 => KeyCode.Numlock,
        84 => KeyCode.KeypadDivide,
        85 => KeyCode.KeypadMultiply,
        86 => KeyCode.KeypadMinus,
        87 => KeyCode.KeypadPlus,
        88 => KeyCode.KeypadEnter,
        >= 89 and <= 97 => KeyCode.Keypad1 + (scancode - 89),
        98 => KeyCode.Keypad0,
        99 => KeyCode.KeypadPeriod,
        101 => KeyCode.Menu,
        103 => KeyCode.KeypadEquals,
        224 => KeyCode.LeftControl,
        225 => KeyCode.LeftShift,
        226 => KeyCode.LeftAlt,
        227 => KeyCode.LeftCommand,
        228 => KeyCode.RightControl,
        229 => KeyCode.RightShift,
        230 => KeyCode.RightAlt,
        231 => KeyCode.RightCommand,
        _ => KeyCode.None,
    };

    /// <summary>
    /// SDL counts the middle button as 2 and the right one as 3, the engine the other way round.
    /// The others go on in order: 4 gives Mouse3, 7 gives Mouse6.
    /// </summary>
    public static KeyCode TranslateButton(int button) => button switch
    {
        1 => KeyCode.Mouse0,
        2 => KeyCode.Mouse2,
        3 => KeyCode.Mouse1,
        >= 4 and <= 7 => KeyCode.Mouse3 + (button - 4),
        _ => KeyCode.None,
    };

    /// <summary>0 for keys that no keyboard has.</summary>
    public static int FindScancode(KeyCode key) => s_scancodes.GetValueOrDefault(key);
}
