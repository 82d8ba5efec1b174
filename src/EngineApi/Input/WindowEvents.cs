using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace EngineApi;

/// <summary>
/// Queues events that the window library doesn't report completely. It would keep only 16 of the characters that an input method sends at once, and of the
/// wheel's movements in a slow frame only the last. Of mouse buttons it only reports the state at the beginning of a frame: a tap on a touchpad, whose
/// press and release come together, would be missed, and in slow frames drags would begin too late.
/// </summary>
internal static unsafe class WindowEvents
{
    private static delegate* unmanaged[Cdecl]<nint, MouseButton, int, int, void> s_previousButtonCallback;

    /// <summary>Typed characters and, as negative numbers, the keys that were pressed before them.</summary>
    public static Queue<int> typing { get; } = new();

    /// <summary>Movements of the mouse wheel, or of two fingers on a touchpad.</summary>
    public static Queue<Vector2> scrolls { get; } = new();

    /// <summary>With the position of the mouse at that moment.</summary>
    public static Queue<(MouseButton Button, bool IsDown, int X, int Y)> buttons { get; } = new();

    /// <summary>
    /// Starts queuing the events of the open window. Where <see cref="WindowLibrarySymbols"/> doesn't find the functions for it, the queues stay empty, and
    /// <see cref="WindowInput"/> only gets what the library reports itself.
    /// </summary>
    public static void InstallCallbacks()
    {
        delegate* unmanaged[Cdecl]<nint, int, void> onCharacter = &OnCharacter;
        WindowLibrarySymbols.SetCallback("glfwSetCharCallback", (nint)onCharacter);
        delegate* unmanaged[Cdecl]<nint, double, double, void> onScroll = &OnScroll;
        WindowLibrarySymbols.SetCallback("glfwSetScrollCallback", (nint)onScroll);
        delegate* unmanaged[Cdecl]<nint, MouseButton, int, int, void> onMouseButton = &OnMouseButton;
        s_previousButtonCallback =
            (delegate* unmanaged[Cdecl]<nint, MouseButton, int, int, void>)WindowLibrarySymbols.SetCallback("glfwSetMouseButtonCallback", (nint)onMouseButton);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void OnCharacter(nint window, int character)
    {
        for (var key = Raylib.GetKeyPressed(); key != 0; key = Raylib.GetKeyPressed())
        {
            typing.Enqueue(-key);
        }
        typing.Enqueue(character);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void OnScroll(nint window, double horizontal, double vertical) => scrolls.Enqueue(new((float)horizontal, (float)vertical));

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void OnMouseButton(nint window, MouseButton button, int isDown, int modifiers)
    {
        s_previousButtonCallback(window, button, isDown, modifiers);
        // Some mice have more buttons than the engine knows.
        if (button <= MouseButton.Back)
        {
            buttons.Enqueue((button, isDown != 0, Raylib.GetMouseX(), Raylib.GetMouseY()));
        }
    }
}
