/*
 * Turns a key code into a short label with one switch, whose arms are tried from top to bottom.
 * The left and right Shift, Ctrl and Command keys share a label, so a label does not identify a
 * key.
 */
namespace Client.Ui;

/// <summary>How the game displays the names of keys: as they are printed on the keyboard.</summary>
public static class KeyNames
{
    /// <summary>
    /// The ranges count from their first key: Mouse3 gives 3 + 1, so "🖱 4", and Keypad5 gives "Num
    /// 5". Keys without an arm get their character from KeyLabels, or the enum's name if that is
    /// '\0'.
    /// </summary>
    public static string Of(KeyCode key) => key switch
    {
        KeyCode.LeftArrow => "←",
        KeyCode.RightArrow => "→",
        KeyCode.UpArrow => "↑",
        KeyCode.DownArrow => "↓",
        KeyCode.Mouse0 => "🖱 Left",
        KeyCode.Mouse1 => "🖱 Right",
        KeyCode.Mouse2 => "🖱 Middle",
        > KeyCode.Mouse2 and <= KeyCode.Mouse6 => $"🖱 {key - KeyCode.Mouse0 + 1}",
        KeyCode.LeftShift or KeyCode.RightShift => "Shift",
        KeyCode.LeftControl or KeyCode.RightControl => "Ctrl",
        KeyCode.LeftAlt => "Alt",
        KeyCode.RightAlt => "Alt Gr",
        KeyCode.LeftCommand or KeyCode.RightCommand => "❖",
        KeyCode.Escape => "Esc",
        KeyCode.Return => "Enter",
        KeyCode.Backspace => "⌫",
        KeyCode.Delete => "Del",
        KeyCode.Insert => "Ins",
        KeyCode.PageUp => "PgUp",
        KeyCode.PageDown => "PgDn",
        KeyCode.CapsLock => "Caps",
        KeyCode.Numlock => "Num",
        >= KeyCode.Keypad0 and <= KeyCode.Keypad9 => $"Num {key - KeyCode.Keypad0}",
        KeyCode.KeypadPeriod => "Num .",
        KeyCode.KeypadDivide => "Num /",
        KeyCode.KeypadMultiply => "Num *",
        KeyCode.KeypadMinus => "Num -",
        KeyCode.KeypadPlus => "Num +",
        KeyCode.KeypadEnter => "Num ↵",
        KeyCode.KeypadEquals => "Num =",
        _ => KeyLabels.GetCharacter(key) is var character and not '\0' ? character.ToString() : key.ToString(),
    };
}
