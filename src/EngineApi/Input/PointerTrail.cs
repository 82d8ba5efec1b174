using System.Runtime.InteropServices;

namespace EngineApi;

/// <summary>
/// Hears of every change of the mouse buttons. The window library only tells how they are when a frame begins: a tap on a touchpad, whose press
/// and release come together, wouldn't be seen at all, and in slow frames strokes would begin where they have got to by then.
/// </summary>
internal sealed unsafe class PointerTrail
{
    private const string Library = "libX11.so.6";
    private const string Extension = "libXi.so.6";
    private const int AllMasters = 1;
    private const int GenericEvent = 35;
    private const int RawPress = 15;
    private const int RawRelease = 16;
    private const int MostButtons = 32;

    /// <summary>Whatever the library saw first is told here at the latest after so many frames, or never.</summary>
    private const int LongestLag = 20;

    private readonly Queue<Change> _changes = new();

    /// <summary>States that the window library has shown before they were heard of here.</summary>
    private readonly Queue<int> _known = new();
    private int _framesSinceKnown;
    private bool _hasStarted;

    /// <summary>Where the mouse was on the whole screen when a button changed, and which buttons were held then: 1 left, 2 middle, 4 right.</summary>
    public readonly record struct Change(int X, int Y, int Buttons);

    /// <summary>Call it each frame; while another window has the keyboard, the buttons are none of ours.</summary>
    public void Watch(bool isOurs)
    {
        if (!_hasStarted)
        {
            _hasStarted = true;
            new Thread(Run) { IsBackground = true, Name = "Pointer" }.Start();
        }
        if (!isOurs)
        {
            lock (_changes)
            {
                _changes.Clear();
            }
        }
        if (!isOurs || ++_framesSinceKnown > LongestLag)
        {
            _known.Clear();
        }
    }

    /// <summary>The next change up to the moment at which these buttons were held. What came after that belongs to the next frame.</summary>
    public bool TryTake(int held, out Change change)
    {
        lock (_changes)
        {
            while (Reaches(held) && _changes.TryDequeue(out change))
            {
                if (!_known.TryPeek(out var known) || known != change.Buttons)
                {
                    return true;
                }
                _known.Dequeue();
            }
        }
        change = default;
        return false;
    }

    /// <summary>The window library tells of a change that wasn't heard of here yet.</summary>
    public void Know(int held)
    {
        _known.Enqueue(held);
        _framesSinceKnown = 0;
    }

    private bool Reaches(int held)
    {
        foreach (var later in _changes)
        {
            if (later.Buttons == held)
            {
                return true;
            }
        }
        return false;
    }

    private void Run()
    {
        try
        {
            if (XOpenDisplay(0) is var display and not 0 && Select(display, XDefaultRootWindow(display)))
            {
                Listen(display, XDefaultRootWindow(display));
            }
        }
        catch (DllNotFoundException)
        {
            // Another kind of desktop: it stays with what the frames see.
        }
    }

    private static bool Select(nint display, nint root)
    {
        // From 2.1 on one also hears of them while a window holds the mouse.
        var (major, minor) = (2, 2);
        Span<byte> events = stackalloc byte[4];
        events[RawPress >> 3] |= 1 << (RawPress & 7);
        events[RawRelease >> 3] |= 1 << (RawRelease & 7);
        fixed (byte* mask = events)
        {
            var chosen = new EventMask(AllMasters, events.Length, mask);
            return XIQueryVersion(display, ref major, ref minor) == 0 && XISelectEvents(display, root, ref chosen, 1) == 0;
        }
    }

    private void Listen(nint display, nint root)
    {
        var held = 0;
        var order = stackalloc byte[MostButtons];
        var happened = new XEvent();
        while (true)
        {
            XNextEvent(display, ref happened);
            if (happened.Type != GenericEvent || XGetEventData(display, ref happened) == 0)
            {
                continue;
            }
            var (kind, button) = (happened.Kind, happened.Data->Button);
            XFreeEventData(display, ref happened);
            // Left-handed people have them the other way round.
            var count = XGetPointerMapping(display, order, MostButtons);
            var bit = button >= 1 && button <= count && order[button - 1] is >= 1 and <= 3 and var place ? 1 << (place - 1) : 0;
            if (bit == 0)
            {
                continue;
            }
            held = kind == RawPress ? held | bit : held & ~bit;
            _ = XQueryPointer(display, root, out _, out _, out var x, out var y, out _, out _, out _);
            lock (_changes)
            {
                _changes.Enqueue(new(x, y, held));
            }
        }
    }

    private readonly struct EventMask(int device, int length, byte* mask)
    {
        public readonly int Device = device;
        public readonly int Length = length;
        public readonly byte* Mask = mask;
    }

    [StructLayout(LayoutKind.Explicit, Size = 192)]
    private struct XEvent
    {
        [FieldOffset(0)] public int Type;
        [FieldOffset(36)] public int Kind;
        [FieldOffset(48)] public RawEvent* Data;
    }

    [StructLayout(LayoutKind.Explicit)]
    private struct RawEvent
    {
        [FieldOffset(56)] public int Button;
    }

    [DllImport(Library)] private static extern nint XOpenDisplay(nint name);

    [DllImport(Library)] private static extern nint XDefaultRootWindow(nint display);

    [DllImport(Library)] private static extern int XNextEvent(nint display, ref XEvent happened);

    [DllImport(Library)] private static extern int XGetEventData(nint display, ref XEvent happened);

    [DllImport(Library)] private static extern void XFreeEventData(nint display, ref XEvent happened);

    [DllImport(Library)] private static extern int XGetPointerMapping(nint display, byte* order, int most);

    [DllImport(Library)]
    private static extern int XQueryPointer(nint display, nint window, out nint root, out nint child,
        out int rootX, out int rootY, out int x, out int y, out uint state);

    [DllImport(Extension)] private static extern int XIQueryVersion(nint display, ref int major, ref int minor);

    [DllImport(Extension)] private static extern int XISelectEvents(nint display, nint window, ref EventMask masks, int count);
}
