namespace Client.Ui;

/// <summary>What keys are called on the screen.</summary>
public static class KeyNames
{
    public static string Of(KeyCode key) => key switch
    {
        KeyCode.LeftArrow => "←",
        KeyCode.RightArrow => "→",
        KeyCode.UpArrow => "↑",
        KeyCode.DownArrow => "↓",
        KeyCode.Mouse0 => "🖱 Left",
        KeyCode.Mouse1 => "🖱 Right",
        KeyCode.Mouse2 => "🖱 Middle",
        KeyCode.LeftShift or KeyCode.RightShift => "Shift",
        KeyCode.LeftControl or KeyCode.RightControl => "Ctrl",
        KeyCode.Escape => "Esc",
        _ => key.ToString(),
    };
}
