using System.Runtime.InteropServices;

namespace EngineApi;

/// <summary>
/// The desktop's clipboard, or an internal one if there is no window. For plug-ins it is empty, and they can't write to it, since other programs
/// keep passwords in it. In the text fields of plug-ins, too, players can copy and paste by keys.
/// </summary>
public static class Clipboard
{
    private static string s_internalText = "";

    public static string text
    {
        get
        {
            if (Object.scriptContext.sandbox is not null)
            {
                return "";
            }
            return Screen.hasWindow ? Read() : s_internalText;
        }
        set
        {
            if (Object.scriptContext.sandbox is not null)
            {
                return;
            }
            s_internalText = value;
            if (Screen.hasWindow)
            {
                Sdl.SDL_SetClipboardText(value);
            }
        }
    }

    private static unsafe string Read()
    {
        var copied = Sdl.SDL_GetClipboardText();
        var text = Marshal.PtrToStringUTF8((nint)copied) ?? "";
        Sdl.SDL_free(copied);
        return text;
    }
}
