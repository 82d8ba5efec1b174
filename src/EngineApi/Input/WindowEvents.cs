using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace EngineApi;

/// <summary>
/// What the window library hears and doesn't pass on in full. Of the characters that an input method brings at once it would keep 16, and of the wheel's
/// turns in a slow frame only the last. Of the mouse buttons it only tells how they are when a frame begins: a tap on a touchpad, whose press and release
/// come together, wouldn't be seen at all, and in slow frames strokes would begin where they have got to by then.
/// </summary>
internal static unsafe class WindowEvents
{
    private static delegate* unmanaged[Cdecl]<nint, MouseButton, int, int, void> s_tellButton;

    public static Queue<int> characters { get; } = new();

    /// <summary>Of the mouse's wheel, or of two fingers on a touchpad.</summary>
    public static Queue<Vector2> turns { get; } = new();

    /// <summary>With the place where the mouse was.</summary>
    public static Queue<(MouseButton Button, bool IsDown, int X, int Y)> buttons { get; } = new();

    /// <summary>From now on, for the open window. On other desktops nothing is heard: there the library's own answers must do.</summary>
    public static void Listen()
    {
        delegate* unmanaged[Cdecl]<nint, int, void> hearCharacter = &HearCharacter;
        WindowLibrary.Listen("glfwSetCharCallback", (nint)hearCharacter);
        delegate* unmanaged[Cdecl]<nint, double, double, void> hearTurn = &HearTurn;
        WindowLibrary.Listen("glfwSetScrollCallback", (nint)hearTurn);
        delegate* unmanaged[Cdecl]<nint, MouseButton, int, int, void> hearButton = &HearButton;
        s_tellButton = (delegate* unmanaged[Cdecl]<nint, MouseButton, int, int, void>)WindowLibrary.Listen("glfwSetMouseButtonCallback", (nint)hearButton);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void HearCharacter(nint window, int character) => characters.Enqueue(character);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void HearTurn(nint window, double across, double along) => turns.Enqueue(new((float)across, (float)along));

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void HearButton(nint window, MouseButton button, int isDown, int modifiers)
    {
        s_tellButton(window, button, isDown, modifiers);
        // Some mice have more than the engine knows.
        if (button <= MouseButton.Back)
        {
            buttons.Enqueue((button, isDown != 0, Raylib.GetMouseX(), Raylib.GetMouseY()));
        }
    }
}
