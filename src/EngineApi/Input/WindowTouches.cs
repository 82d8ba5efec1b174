using System.Runtime.InteropServices;

namespace EngineApi;

/// <summary>
/// Reads the fingers on a touch screen. The window library doesn't know them: it only has a mouse that follows the first one, and nobody could run and jump
/// at once. Here, too, a finger that is alone on the screen moves the mouse.
/// </summary>
internal sealed unsafe partial class WindowTouches : IInputSource
{
    private const string Library = "libX11.so.6";
    private const string InputLibrary = "libXi.so.6";
    private const int AllMasterDevices = 1;
    private const int GenericEvent = 35;
    private const int TouchBegin = 18;
    private const int TouchUpdate = 19;
    private const int TouchEnd = 20;
    private const int EmulatesPointer = 1 << 17;
    private const int Mouse = 0;

    /// <summary>A connection of its own, since the window library drops these events.</summary>
    private readonly nint _display;

    /// <summary>The system's numbers of the fingers on the screen, by their numbers here; null for one that has been lifted.</summary>
    private readonly List<int?> _fingers = [];

    private WindowTouches(nint display) => _display = display;

    /// <summary>Starts to read the touches of the open window. Returns null, and changes nothing, if the system doesn't support it.</summary>
    public static WindowTouches? Connect()
    {
        var window = X11WindowManager.window;
        var display = window != 0 && NativeLibrary.TryLoad(InputLibrary, out _) ? XOpenDisplay(0) : 0;
        var (major, minor) = (2, 2);
        if (display == 0 || XQueryExtension(display, "XInputExtension", out _, out _, out _) == 0
            || XIQueryVersion(display, ref major, ref minor) != 0 || (major, minor).CompareTo((2, 2)) < 0)
        {
            return null;
        }
        var events = 1 << TouchBegin | 1 << TouchUpdate | 1 << TouchEnd;
        var selection = new EventSelection { Device = AllMasterDevices, Length = sizeof(int), Events = &events };
        XISelectEvents(display, window, &selection, 1);
        return new WindowTouches(display);
    }

    public void Read(InputModule input)
    {
        while (XPending(_display) > 0)
        {
            SystemEvent next;
            XNextEvent(_display, &next);
            if (next.Type == GenericEvent && XGetEventData(_display, &next) != 0)
            {
                Pass(*next.Touch, input);
                XFreeEventData(_display, &next);
            }
        }
    }

    private void Pass(in TouchEvent touch, InputModule input)
    {
        var position = WindowInput.GetPosition((float)touch.X, (float)touch.Y);
        var finger = _fingers.IndexOf(touch.Finger);
        switch (touch.Kind)
        {
            // The first finger on a touch screen also is a pointer for the system, unlike those on touchpads, which aren't meant here.
            case TouchBegin when (touch.Flags & EmulatesPointer) != 0 || _fingers.Exists(static other => other is not null):
                finger = _fingers.IndexOf(null);
                if (finger < 0)
                {
                    finger = _fingers.Count;
                    _fingers.Add(null);
                }
                _fingers[finger] = touch.Finger;
                if (finger == Mouse)
                {
                    input.MoveMouse(position);
                    input.Press(KeyCode.Mouse0);
                }
                else
                {
                    input.AddFinger(finger, position);
                }
                break;
            case TouchUpdate when finger == Mouse:
                input.MoveMouse(position);
                break;
            case TouchUpdate when finger > 0:
                input.MoveFinger(finger, position);
                break;
            case TouchEnd when finger >= 0:
                _fingers[finger] = null;
                if (finger == Mouse)
                {
                    input.Release(KeyCode.Mouse0);
                }
                else
                {
                    input.LiftFinger(finger);
                }
                break;
        }
    }

    [LibraryImport(Library)]
    private static partial nint XOpenDisplay(nint name);

    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)]
    private static partial int XQueryExtension(nint display, string name, out int code, out int firstEvent, out int firstError);

    [LibraryImport(Library)]
    private static partial int XPending(nint display);

    [LibraryImport(Library)]
    private static partial int XNextEvent(nint display, SystemEvent* next);

    [LibraryImport(Library)]
    private static partial int XGetEventData(nint display, SystemEvent* next);

    [LibraryImport(Library)]
    private static partial void XFreeEventData(nint display, SystemEvent* next);

    [LibraryImport(InputLibrary)]
    private static partial int XIQueryVersion(nint display, ref int major, ref int minor);

    [LibraryImport(InputLibrary)]
    private static partial int XISelectEvents(nint display, nint window, EventSelection* selections, int count);

    private struct EventSelection
    {
        public int Device;
        public int Length;
        public int* Events;
    }

    [StructLayout(LayoutKind.Explicit, Size = 192)]
    private struct SystemEvent
    {
        [FieldOffset(0)] public int Type;
        [FieldOffset(48)] public TouchEvent* Touch;
    }

    /// <summary>The system's touch event, as far as it is needed here. The position is in pixels from the window's upper left corner.</summary>
    [StructLayout(LayoutKind.Explicit)]
    private struct TouchEvent
    {
        [FieldOffset(36)] public int Kind;
        [FieldOffset(56)] public int Finger;
        [FieldOffset(104)] public double X;
        [FieldOffset(112)] public double Y;
        [FieldOffset(120)] public int Flags;
    }
}
