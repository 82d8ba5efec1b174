using System.Runtime.InteropServices;
using Raylib_cs;

namespace EngineApi;

/// <summary>
/// The desktop's window manager. Its full-screen mode, unlike that of the window library, can be left again, follows the monitor and allows other
/// windows above it.
/// </summary>
internal static unsafe partial class X11WindowManager
{
    private const string Library = "libX11.so.6";
    private const string State = "_NET_WM_STATE";
    private const string FullScreen = State + "_FULLSCREEN";
    private const int ClientMessage = 33;
    private const int SourceApplication = 1;

    /// <summary>The event mask for messages to window managers.</summary>
    private const nint SubstructureMask = 1 << 19 | 1 << 20;

    private static readonly delegate* unmanaged[Cdecl]<nint> s_getDisplay =
        (delegate* unmanaged[Cdecl]<nint>)WindowLibrarySymbols.FindFunction("glfwGetX11Display");
    private static readonly delegate* unmanaged[Cdecl]<void*, nint> s_getWindow =
        (delegate* unmanaged[Cdecl]<void*, nint>)WindowLibrarySymbols.FindFunction("glfwGetX11Window");

    /// <summary>The system's number of the open window; 0 if it isn't known.</summary>
    public static nint window => s_getWindow == null ? 0 : s_getWindow(Raylib.GetWindowHandle());

    /// <summary>Also true if a shortcut of the desktop has set it. After a change, it takes a moment to be up to date.</summary>
    public static bool isFullScreen => window != 0 && HasAtom(window, State, FullScreen);

    /// <summary>False if there is no window manager, or one that doesn't support it.</summary>
    public static bool SetFullScreen(bool isEnabled)
    {
        var root = s_getWindow == null ? 0 : XDefaultRootWindow(s_getDisplay());
        if (root == 0 || !HasAtom(root, "_NET_SUPPORTED", FullScreen))
        {
            return false;
        }
        XSendEvent(s_getDisplay(), root, 0, SubstructureMask,
            [ClientMessage, 0, 0, 0, window, Atom(State), 32, isEnabled ? 1 : 0, Atom(FullScreen), 0, SourceApplication, 0]);
        return true;
    }

    private static bool HasAtom(nint window, string list, string name)
    {
        XGetWindowProperty(s_getDisplay(), window, Atom(list), 0, 1024, 0, 0, out _, out _, out var count, out _, out var atoms);
        var found = new ReadOnlySpan<nint>(atoms, (int)count).Contains(Atom(name));
        XFree(atoms);
        return found;
    }

    private static nint Atom(string name) => XInternAtom(s_getDisplay(), name, 0);

    [LibraryImport(Library)]
    private static partial nint XDefaultRootWindow(nint display);

    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XInternAtom(nint display, string name, int onlyIfExists);

    [LibraryImport(Library)]
    private static partial int XSendEvent(nint display, nint window, int propagate, nint eventMask, nint[] message);

    [LibraryImport(Library)]
    private static partial int XGetWindowProperty(nint display, nint window, nint name, nint from, nint length, int delete, nint type,
        out nint actualType, out int bits, out nint count, out nint remaining, out void* values);

    [LibraryImport(Library)]
    private static partial int XFree(void* values);
}
