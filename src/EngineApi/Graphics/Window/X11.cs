using System.Globalization;
using System.Runtime.InteropServices;

namespace EngineApi;

/// <summary>What the window needs directly from an X11 desktop. On others, nothing here has an effect.</summary>
internal static unsafe partial class X11
{
    private const string Library = "libX11.so.6";
    private const int ButtonRelease = 5;
    private const int MappingChange = 34;

    private static byte s_layout;

    public static bool isUsed => Marshal.PtrToStringUTF8((nint)Sdl.SDL_GetCurrentVideoDriver()) == "x11";

    /// <summary>The connection to the display, and the number that SDL's window has there; 0 on other desktops.</summary>
    public static (nint Display, nint Window) Find(nint window)
    {
        var found = new Sdl.SystemWindow { MajorVersion = 2 };
        return isUsed && Sdl.SDL_GetWindowWMInfo(window, ref found) != 0 ? (found.Display, found.Window) : default;
    }

    /// <summary>By how much texts and windows are enlarged.</summary>
    public static float GetDesktopScale(nint window)
    {
        var (display, _) = Find(window);
        var dpi = display == 0 ? null : Marshal.PtrToStringUTF8(XGetDefault(display, "Xft", "dpi"));
        return float.TryParse(dpi, CultureInfo.InvariantCulture, out var value) ? value / 96 : 1;
    }

    /// <summary>Otherwise a broken graphics driver would end the process before it can say what is missing.</summary>
    public static void IgnoreErrors()
    {
        if (isUsed)
        {
            XSetErrorHandler(&Ignore);
        }
    }

    /// <summary>Releases all mouse buttons. SDL doesn't notice if that happens over another window, and ignores the next press then.</summary>
    public static void ReleaseMouse(nint window)
    {
        var (display, number) = Find(window);
        if (display == 0)
        {
            return;
        }
        // Those between are the directions of the wheel.
        foreach (var button in (ReadOnlySpan<int>)[1, 2, 3, 8, 9, 10, 11])
        {
            XSendEvent(display, number, 0, 0, new() { Type = ButtonRelease, Window = number, Button = button });
        }
    }

    /// <summary>Lets SDL notice when the player switches between keyboard layouts. By itself, it only notices new ones.</summary>
    public static void FollowKeyboardLayout(nint window)
    {
        const int CoreKeyboard = 0x100, KeysChanged = 1;
        var (display, number) = Find(window);
        if (display != 0 && XkbGetState(display, CoreKeyboard, out var state) == 0 && state.Layout != s_layout)
        {
            s_layout = state.Layout;
            XSendEvent(display, number, 0, 0, new() { Type = MappingChange, Change = KeysChanged });
        }
    }

    /// <summary>Calls the handler when the connection to the display is lost. The process ends as soon as it returns.</summary>
    public static void SetLossHandler(delegate* unmanaged<nint, int> handler)
    {
        if (isUsed)
        {
            XSetIOErrorHandler(handler);
        }
    }

    [UnmanagedCallersOnly]
    private static int Ignore(nint display, nint error) => 0;

    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XGetDefault(nint display, string program, string option);

    [LibraryImport(Library)]
    private static partial int XSendEvent(nint display, nint window, int propagates, nint mask, in SystemEvent next);

    [LibraryImport(Library)]
    private static partial int XkbGetState(nint display, uint device, out KeyboardState state);

    [LibraryImport(Library)]
    private static partial nint XSetErrorHandler(delegate* unmanaged<nint, nint, int> handler);

    [LibraryImport(Library)]
    private static partial nint XSetIOErrorHandler(delegate* unmanaged<nint, int> handler);

    [StructLayout(LayoutKind.Explicit, Size = 192)]
    private struct SystemEvent
    {
        [FieldOffset(0)] public int Type;
        [FieldOffset(32)] public nint Window;
        [FieldOffset(40)] public int Change;
        [FieldOffset(84)] public int Button;
    }

    [StructLayout(LayoutKind.Explicit, Size = 18)]
    private struct KeyboardState
    {
        [FieldOffset(0)] public byte Layout;
    }
}
