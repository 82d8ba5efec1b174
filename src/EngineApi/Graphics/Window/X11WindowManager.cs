/*
 * Reads and changes the full screen state through the properties and messages that window managers
 * share with programs. IsFullScreen looks for an atom in a list that belongs to the window, and
 * SetFullScreen looks for the same atom in the root window's list of supported features before it
 * sends its request. Both rely on HasAtom, and on X11.Find for the connection and the window's
 * number.
 */
using System.Runtime.InteropServices;

namespace EngineApi;

/// <summary>The window manager of an X11 desktop. SDL doesn't notice when a shortcut of the desktop changes full screen, so the game asks itself.</summary>
internal static unsafe partial class X11WindowManager
{
    private const string Library = "libX11.so.6";
    private const string State = "_NET_WM_STATE";
    private const string FullScreen = State + "_FULLSCREEN";
    private const int ClientMessage = 33;
    private const int SourceApplication = 1;

    /// <summary>The event mask for messages to window managers.</summary>
    private const nint SubstructureMask = 1 << 19 | 1 << 20;

    public static bool IsFullScreen(nint window)
    {
        var (display, number) = X11.Find(window);
        return HasAtom(display, number, State, FullScreen);
    }

    /// <summary>False if there is no window manager, or one that doesn't support it.</summary>
    public static bool SetFullScreen(nint window, bool isEnabled)
    {
        var (display, number) = X11.Find(window);
        var root = XDefaultRootWindow(display);
        if (!HasAtom(display, root, "_NET_SUPPORTED", FullScreen))
        {
            return false;
        }
        // The array is laid out like Xlib's client message, with each field in 8 bytes: type,
        // three fields left at 0, window, message type, 32 for the data format, then five values,
        // of which the first is 1 to add the state or 0 to remove it.
        XSendEvent(display, root, 0, SubstructureMask,
            [ClientMessage, 0, 0, 0, number, Atom(display, State), 32, isEnabled ? 1 : 0, Atom(display, FullScreen), 0, SourceApplication, 0]);
        // Xlib collects requests, so this one could otherwise stay in its buffer. True only means
        // that it was sent: the window manager acts on it later.
        XFlush(display);
        return true;
    }

    private static bool HasAtom(nint display, nint window, string list, string name)
    {
        // A missing property gives a count of 0 and so false. Xlib returns 32-bit values as longs,
        // hence the span of nint, which must be searched before the memory is freed.
        XGetWindowProperty(display, window, Atom(display, list), 0, 1024, 0, 0, out _, out _, out var count, out _, out var atoms);
        var found = new ReadOnlySpan<nint>(atoms, (int)count).Contains(Atom(display, name));
        XFree(atoms);
        return found;
    }

    private static nint Atom(nint display, string name) => XInternAtom(display, name, 0);

    [LibraryImport(Library)]
    private static partial nint XDefaultRootWindow(nint display);

    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XInternAtom(nint display, string name, int onlyIfExists);

    [LibraryImport(Library)]
    private static partial int XSendEvent(nint display, nint window, int propagate, nint eventMask, nint[] message);

    [LibraryImport(Library)]
    private static partial int XFlush(nint display);

    [LibraryImport(Library)]
    private static partial int XGetWindowProperty(nint display, nint window, nint name, nint from, nint length, int delete, nint type,
        out nint actualType, out int bits, out nint count, out nint remaining, out void* values);

    [LibraryImport(Library)]
    private static partial int XFree(void* values);
}
