using System.Runtime.InteropServices;

namespace EngineApi;

/// <summary>An event of the window. Which of the fields it has depends on its type.</summary>
[StructLayout(LayoutKind.Explicit, Size = 56)]
internal unsafe struct SdlEvent
{
    /// <summary>The number of the mouse that a finger moves.</summary>
    public const int FingerMouse = -1;

    [FieldOffset(0)] public Kind Type;

    [FieldOffset(12)] public byte WindowChange;

    [FieldOffset(8)] public X11InputMethod.Message* System;

    [FieldOffset(13)] public byte IsRepeated;
    [FieldOffset(16)] public int Scancode;
    [FieldOffset(24)] public Modifiers HeldModifiers;

    /// <summary>In UTF-8, with a 0 at the end.</summary>
    [FieldOffset(12)] public fixed byte Text[32];

    [FieldOffset(12)] public int Mouse;

    /// <summary>From the window's upper left corner, in the system's units.</summary>
    [FieldOffset(20)] public int MouseX;
    [FieldOffset(24)] public int MouseY;
    [FieldOffset(16)] public byte Button;

    /// <summary>Positive to the right and up.</summary>
    [FieldOffset(16)] public int ScrollX;
    [FieldOffset(20)] public int ScrollY;

    [FieldOffset(8)] public long TouchDevice;
    [FieldOffset(16)] public long Finger;

    /// <summary>From 0 for the first pixel to 1 for the last.</summary>
    [FieldOffset(24)] public float FingerX;
    [FieldOffset(28)] public float FingerY;

    public enum Kind
    {
        Quit = 0x100,
        Window = 0x200,
        System,
        KeyDown = 0x300,
        KeyUp,
        TextInput = 0x303,
        MouseMotion = 0x400,
        ButtonDown,
        ButtonUp,
        Wheel,
        FingerDown = 0x700,
        FingerUp,
        FingerMotion,
    }

    [Flags]
    public enum Modifiers : ushort
    {
        Shift = 0x3,
        Control = 0xC0,
        Alt = 0x300,
        Command = 0xC00,
    }
}
