namespace EngineApi;

/// <summary>The names of keys in texts that describe a key press, such as "^left" for <see cref="Event.KeyboardEvent"/>.</summary>
internal static class KeyNames
{
    public static KeyCode Find(string name) => name.ToLowerInvariant() switch
    {
        "up" => KeyCode.UpArrow,
        "down" => KeyCode.DownArrow,
        "left" => KeyCode.LeftArrow,
        "right" => KeyCode.RightArrow,
        "enter" => KeyCode.KeypadEnter,
        "esc" => KeyCode.Escape,
        "del" => KeyCode.Delete,
        "pgup" or "page up" => KeyCode.PageUp,
        "pgdown" or "page down" => KeyCode.PageDown,
        _ => Enum.TryParse<KeyCode>(name, true, out var key) && Enum.IsDefined(key) ? key : KeyCode.None,
    };
}
