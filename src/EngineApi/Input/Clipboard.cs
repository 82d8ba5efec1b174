using Raylib_cs;

namespace EngineApi;

/// <summary>
/// The desktop's clipboard; without a window, one of the program's own. Scripts of strangers find it empty and leave nothing there: other programs
/// keep passwords in it. What the player copies and pastes with keys works everywhere.
/// </summary>
public static class Clipboard
{
    private static string s_own = "";

    public static string text
    {
        get => Object.scriptsAtWork.stranger is not null ? "" : Screen.hasWindow ? Raylib.GetClipboardText_() ?? "" : s_own;
        set
        {
            if (Object.scriptsAtWork.stranger is not null)
            {
                return;
            }
            s_own = value;
            if (Screen.hasWindow)
            {
                Raylib.SetClipboardText(value);
            }
        }
    }
}
