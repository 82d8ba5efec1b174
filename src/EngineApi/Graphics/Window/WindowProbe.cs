/*
 * Tries out GLFW, whose functions WindowLibrarySymbols finds by name, by opening an invisible
 * window of 1 by 1 pixels and closing it at once. It asks for an OpenGL 3.3 core profile, so a
 * driver without one fails here and the player gets a text instead. The order matters: GLFW is
 * started first, and the hints only apply to windows that are opened after them.
 */
using System.Runtime.InteropServices;

namespace EngineApi;

/// <summary>Tests with a small hidden window whether the game's window can be opened: if not, the window library would crash.</summary>
public static unsafe class WindowProbe
{
    private const int Visible = 0x20004, Major = 0x22002, Minor = 0x22003, Profile = 0x22008;
    private const int CoreProfile = 0x32001;
    private const int VersionUnavailable = 0x10007;

    /// <summary>Returns what is missing, as a text for the player; null if no problem was found.</summary>
    public static string? FindProblem()
    {
        var start = (delegate* unmanaged[Cdecl]<int>)WindowLibrarySymbols.FindFunction("glfwInit");
        var hint = (delegate* unmanaged[Cdecl]<int, int, void>)WindowLibrarySymbols.FindFunction("glfwWindowHint");
        var open = (delegate* unmanaged[Cdecl]<int, int, byte*, nint, nint, nint>)WindowLibrarySymbols.FindFunction("glfwCreateWindow");
        var close = (delegate* unmanaged[Cdecl]<nint, void>)WindowLibrarySymbols.FindFunction("glfwDestroyWindow");
        var getError = (delegate* unmanaged[Cdecl]<byte**, int>)WindowLibrarySymbols.FindFunction("glfwGetError");
        // Without these functions nothing can be tested, so null doesn't prove that a window will
        // open.
        if (start == null || hint == null || open == null || close == null || getError == null)
        {
            return null;
        }
        if (start() == 0)
        {
            return "There is no display to open a window on.";
        }
        hint(Visible, 0);
        hint(Major, 3);
        hint(Minor, 3);
        hint(Profile, CoreProfile);
        byte title = 0;
        var window = open(1, 1, &title, 0, 0);
        if (window != 0)
        {
            close(window);
            return null;
        }
        byte* description;
        // Asked right after the failure, as GLFW only keeps the last error. The call also fills in
        // the description for the text below.
        var isOld = getError(&description) == VersionUnavailable;
        return $"The game needs OpenGL 3.3, but {(isOld ? "the graphics driver only offers an older version" : "there is no graphics driver for it")}"
            + $" ({Marshal.PtrToStringUTF8((nint)description)}).";
    }
}
