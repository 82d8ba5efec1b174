using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace EngineApi;

/// <summary>Connects the desktop's input method, by replacing a function pointer inside the window library, which offers no other way.</summary>
internal sealed unsafe class WindowInputMethod : InputMethod
{
    private const int KeyPressEvent = 2;
    private const int KeyReleaseEvent = 3;
    private const int Released = 0;
    private const int Pressed = 1;

    private static readonly delegate* unmanaged[Cdecl]<KeyboardKey, int> s_getScancode =
        (delegate* unmanaged[Cdecl]<KeyboardKey, int>)WindowLibrarySymbols.FindFunction("glfwGetKeyScancode");
    private static readonly delegate* unmanaged[Cdecl]<void*, KeyboardKey, int> s_getKeyState =
        (delegate* unmanaged[Cdecl]<void*, KeyboardKey, int>)WindowLibrarySymbols.FindFunction("glfwGetKey");

    private static WindowInputMethod? s_instance;
    private static delegate* unmanaged[Cdecl]<KeyEvent*, nint, int> s_filterEvent;
    private static delegate* unmanaged[Cdecl]<void*, KeyboardKey, int, int, int, void> s_keyCallback;

    /// <summary>The last key event from the system.</summary>
    private KeyEvent _lastEvent;

    protected override int escapeScancode { get; } = s_getScancode(KeyboardKey.Escape);

    /// <summary>Connects the input method to the open window. Returns null, and changes nothing, if none is set up or the system isn't supported.</summary>
    public static InputMethod? Connect()
    {
        if (string.IsNullOrEmpty(Environment.GetEnvironmentVariable("XMODIFIERS"))
            || !NativeLibrary.TryLoad("libX11.so.6", out var x11) || !NativeLibrary.TryGetExport(x11, "XFilterEvent", out var filterEvent))
        {
            return null;
        }
        // The library's data contains the pointer to the function that filters events for the input method.
        var data = WindowLibrarySymbols.FindData("_glfw");
        var index = data.IndexOf(filterEvent);
        if (index < 0)
        {
            return null;
        }
        s_instance = new();
        delegate* unmanaged[Cdecl]<KeyEvent*, nint, int> onKeyEvent = &OnKeyEvent;
        delegate* unmanaged[Cdecl]<void*, KeyboardKey, int, int, int, void> onKey = &OnKey;
        s_keyCallback = (delegate* unmanaged[Cdecl]<void*, KeyboardKey, int, int, int, void>)WindowLibrarySymbols.SetCallback(
            "glfwSetKeyCallback", (nint)onKey);
        s_filterEvent = (delegate* unmanaged[Cdecl]<KeyEvent*, nint, int>)filterEvent;
        data[index] = (nint)onKeyEvent;
        return s_instance;
    }

    protected override bool FilterKey(KeyChange change)
    {
        // A copy, since some input methods overwrite events that they consume.
        var copy = _lastEvent with { Type = change.IsPress ? KeyPressEvent : KeyReleaseEvent, Scancode = change.Scancode, Time = change.Time,
            Modifiers = change.Modifiers };
        return s_filterEvent(&copy, 0) != 0;
    }

    protected override void SendKeyToGame(KeyboardKey key, bool isDown) => s_keyCallback(Raylib.GetWindowHandle(), key, 0, isDown ? Pressed : Released, 0);

    protected override bool IsDown(KeyboardKey key) => s_getKeyState(Raylib.GetWindowHandle(), key) != Released;

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int OnKeyEvent(KeyEvent* keyEvent, nint window)
    {
        if (keyEvent->Type is not (KeyPressEvent or KeyReleaseEvent))
        {
            return s_filterEvent(keyEvent, window);
        }
        s_instance!._lastEvent = *keyEvent;
        var owner = s_instance.HandleKey(new(keyEvent->Type == KeyPressEvent, keyEvent->Scancode, keyEvent->Time, keyEvent->Modifiers));
        if (owner == Owner.None)
        {
            // Nobody gets this event: the window library ignores those without a type.
            keyEvent->Type = 0;
        }
        return owner == Owner.InputMethod ? 1 : 0;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void OnKey(void* window, KeyboardKey key, int scancode, int change, int modifiers)
    {
        // Repeated events of a held key change nothing.
        if (change == Released || change == Pressed && s_instance!.TryPassKey(key))
        {
            s_keyCallback(window, key, scancode, change, modifiers);
        }
    }

    /// <summary>The system's key event, as far as it is needed here.</summary>
    [StructLayout(LayoutKind.Explicit, Size = 192)]
    private struct KeyEvent
    {
        [FieldOffset(0)] public int Type;
        [FieldOffset(56)] public uint Time;
        [FieldOffset(80)] public int Modifiers;
        [FieldOffset(84)] public int Scancode;
    }
}
