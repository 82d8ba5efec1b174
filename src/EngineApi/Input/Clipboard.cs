using Raylib_cs;

namespace EngineApi;

/// <summary>The desktop's clipboard; without a window, one of the program's own.</summary>
public static class Clipboard
{
    private static string s_own = "";

    public static string text
    {
        get => Screen.hasWindow ? Raylib.GetClipboardText_() ?? "" : s_own;
        set
        {
            s_own = value;
            if (Screen.hasWindow)
            {
                Raylib.SetClipboardText(value);
            }
        }
    }
}
