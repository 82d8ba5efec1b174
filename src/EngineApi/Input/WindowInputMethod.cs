using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace EngineApi;

/// <summary>Connects the desktop's input method, by replacing a function pointer inside the window library, which offers no other way.</summary>
internal sealed unsafe class WindowInputMethod : InputMethod
{
    private const int KeyPress = 2;
    private const int KeyRelease = 3;
    private const int Released = 0;
    private const int Pressed = 1;

    private static readonly delegate* unmanaged[Cdecl]<KeyboardKey, int> s_number =
        (delegate* unmanaged[Cdecl]<KeyboardKey, int>)WindowLibrary.Find("glfwGetKeyScancode");
    private static readonly delegate* unmanaged[Cdecl]<void*, KeyboardKey, int> s_state =
        (delegate* unmanaged[Cdecl]<void*, KeyboardKey, int>)WindowLibrary.Find("glfwGetKey");

    private static WindowInputMethod? s_open;
    private static delegate* unmanaged[Cdecl]<KeyEvent*, nint, int> s_ask;
    private static delegate* unmanaged[Cdecl]<void*, KeyboardKey, int, int, int, void> s_tell;

    /// <summary>The last event from the system.</summary>
    private KeyEvent _happened;

    protected override int escape { get; } = s_number(KeyboardKey.Escape);

    /// <summary>Connects it to the open window. Null, and no change, if there is no input method or the system is a different one.</summary>
    public static InputMethod? Find()
    {
        if (string.IsNullOrEmpty(Environment.GetEnvironmentVariable("XMODIFIERS"))
            || !NativeLibrary.TryLoad("libX11.so.6", out var system) || !NativeLibrary.TryGetExport(system, "XFilterEvent", out var ask))
        {
            return null;
        }
        // The library's data contains the pointer to the function that filters events for the input method.
        var data = WindowLibrary.FindData("_glfw");
        var place = data.IndexOf(ask);
        if (place < 0)
        {
            return null;
        }
        s_open = new();
        delegate* unmanaged[Cdecl]<KeyEvent*, nint, int> offer = &Offer;
        delegate* unmanaged[Cdecl]<void*, KeyboardKey, int, int, int, void> hear = &Hear;
        s_tell = (delegate* unmanaged[Cdecl]<void*, KeyboardKey, int, int, int, void>)WindowLibrary.Listen("glfwSetKeyCallback", (nint)hear);
        s_ask = (delegate* unmanaged[Cdecl]<KeyEvent*, nint, int>)ask;
        data[place] = (nint)offer;
        return s_open;
    }

    protected override bool Ask(KeyChange change)
    {
        // A copy, since some methods overwrite events that they take.
        var asked = _happened with { Type = change.IsPress ? KeyPress : KeyRelease, Number = change.Number, Time = change.Time, Modifiers = change.Modifiers };
        return s_ask(&asked, 0) != 0;
    }

    protected override void Tell(KeyboardKey key, bool isDown) => s_tell(Raylib.GetWindowHandle(), key, 0, isDown ? Pressed : Released, 0);

    protected override bool IsDown(KeyboardKey key) => s_state(Raylib.GetWindowHandle(), key) != Released;

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Offer(KeyEvent* happened, nint window)
    {
        if (happened->Type is not (KeyPress or KeyRelease))
        {
            return s_ask(happened, window);
        }
        s_open!._happened = *happened;
        var owner = s_open.Offer(new(happened->Type == KeyPress, happened->Number, happened->Time, happened->Modifiers));
        if (owner == Owner.Nobody)
        {
            happened->Type = 0;
        }
        return owner == Owner.Method ? 1 : 0;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Hear(void* window, KeyboardKey key, int number, int change, int modifiers)
    {
        // Repeated events of a held key change nothing.
        if (change == Released || change == Pressed && s_open!.LetsThrough(key))
        {
            s_tell(window, key, number, change, modifiers);
        }
    }

    /// <summary>The system's key event, as far as it is needed here.</summary>
    [StructLayout(LayoutKind.Explicit, Size = 192)]
    private struct KeyEvent
    {
        [FieldOffset(0)] public int Type;
        [FieldOffset(56)] public uint Time;
        [FieldOffset(80)] public int Modifiers;
        [FieldOffset(84)] public int Number;
    }
}
