using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;
using static EngineApi.Sdl;

namespace EngineApi;

/// <summary>
/// Passes keys to the input method of an X11 desktop while the player types: it composes text from them, as for Chinese. SDL would do so, too, but then Korean
/// players have neither Space nor Return, some input methods compose nothing, and others nothing more after they were restarted.
/// </summary>
internal sealed unsafe partial class X11InputMethod
{
    private const string Library = "libX11.so.6";

    /// <summary>The most that the system composes at once.</summary>
    private const int MaxTextSize = 8192;

    /// <summary>In milliseconds.</summary>
    private const int MaxPatience = 12;

    private static readonly string? s_setting = Environment.GetEnvironmentVariable("XMODIFIERS");
    private static X11InputMethod? s_instance;

    private readonly nint _display;

    /// <summary>An invisible window in which the input method sees the keys. It sends those that it has no use for back there, which tells them from new ones.</summary>
    private readonly nint _keyWindow;

    private readonly byte[] _text = new byte[MaxTextSize];

    /// <summary>The window's events of keys that the input method keeps, each with the system's event.</summary>
    private readonly List<(KeyEvent Key, SdlEvent Event)> _keptEvents = [];

    private KeyEvent _lastKey;

    /// <summary>Whether the input method keeps the last key.</summary>
    private bool _isKept;

    /// <summary>For how many milliseconds this frame may still wait for answers.</summary>
    private int _patience;

    /// <summary>0 while the input method isn't running.</summary>
    private nint _method;
    private nint _context;
    private bool _isTyping;

    private X11InputMethod(nint display, nint window)
    {
        s_instance = this;
        _display = display;
        _keyWindow = XCreateSimpleWindow(display, window, 0, 0, 1, 1, 0, 0, 0);
        SetLocale(0, "");
        XSetLocaleModifiers(s_setting!);
        XRegisterIMInstantiateCallback(display, 0, 0, 0, &OnStarted, 0);
        SDL_EventState(SdlEvent.Kind.System, 1);
    }

    /// <summary>Keeps SDL from connecting an input method itself. On Wayland it should.</summary>
    public static void Prepare()
    {
        if (!string.IsNullOrEmpty(Environment.GetEnvironmentVariable("DISPLAY")))
        {
            SDL_setenv("XMODIFIERS", "@im=none", 1);
            SDL_setenv("SDL_IM_MODULE", "none", 1);
            SDL_setenv("IBUS_ADDRESS", "none", 1);
        }
    }

    /// <summary>Null if no input method is set up, or if this isn't X11.</summary>
    public static X11InputMethod? Connect(nint window) =>
        !string.IsNullOrEmpty(s_setting) && X11.Find(window) is var (display, number) and not (0, 0) ? new(display, number) : null;

    public void Start()
    {
        if (!_isTyping)
        {
            _isTyping = true;
            SetFocus(true);
        }
    }

    /// <summary>Also drops an unfinished word.</summary>
    public void Stop()
    {
        if (_isTyping && _context != 0)
        {
            XFree(Xutf8ResetIC(_context));
        }
        _isTyping = false;
    }

    /// <summary>The candidates appear below this point of the window, from its upper left corner.</summary>
    public void MoveTo(int x, int y)
    {
        if (_context == 0)
        {
            return;
        }
        var point = ((short)x, (short)y);
        // The list only points to its names.
        fixed (byte* name = "spotLocation"u8)
        {
            var attributes = XVaCreateNestedList(0, name, &point, 0);
            XSetICValues(_context, "preeditAttributes", attributes, 0);
            XFree(attributes);
        }
    }

    /// <summary>True if the input method keeps this event of the window for now, which belongs to the last key.</summary>
    public bool TryKeep(in SdlEvent next)
    {
        if (_isKept)
        {
            _keptEvents.Add((_lastKey, next));
        }
        return _isKept;
    }

    /// <summary>Waits a moment for the input method, which answers only one key at a time. False if that isn't worth it.</summary>
    public bool WaitForAnswer()
    {
        if (_patience == 0)
        {
            return false;
        }
        _patience--;
        Thread.Sleep(1);
        return true;
    }

    /// <summary>Offers a new key to the input method. Returns what it has composed, or the events of a key that it sends back.</summary>
    public (string Text, SdlEvent[] Events) Read(in SdlEvent next)
    {
        const int Press = 2, Release = 3, FocusIn = 9, FocusOut = 10;
        var key = next.System->Event;
        _isKept = false;
        if (key.Type is FocusIn or FocusOut)
        {
            SetFocus(key.Type == FocusIn && _isTyping);
        }
        if (key.Type is not (Press or Release) || _context == 0)
        {
            return ("", []);
        }
        if (key.Window == _keyWindow)
        {
            return key.Type == Release ? ("", []) : key.Code == 0 ? (Compose(&key), []) : ("", TakeBack(key));
        }
        if (_isTyping && key.Code != 0)
        {
            _lastKey = key;
            key.Window = _keyWindow;
            _isKept = XFilterEvent(&key, 0) != 0 && _lastKey.Type == Press;
            _patience = Math.Min(_patience + 3, MaxPatience);
            // What is sent back must be read at once: otherwise the input method would let the next key through instead.
            SDL_PumpEvents();
        }
        return ("", []);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void OnStarted(nint display, nint data, nint call) => s_instance!.Open();

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void OnEnded(nint method, nint data, nint call) => (s_instance!._method, s_instance._context) = (0, 0);

    private void Open()
    {
        const nint OwnWindow = 0x0008 | 0x0400;
        if (_method != 0 || (_method = XOpenIM(_display, 0, 0, 0)) == 0)
        {
            return;
        }
        var onEnded = (Data: (nint)0, Callback: (nint)(delegate* unmanaged[Cdecl]<nint, nint, nint, void>)&OnEnded);
        XSetIMValues(_method, "destroyCallback", &onEnded, 0);
        _context = XCreateIC(_method, "inputStyle", OwnWindow, "clientWindow", _keyWindow, "focusWindow", _keyWindow, 0);
        SetFocus(_isTyping);
    }

    private void SetFocus(bool hasFocus)
    {
        if (_context != 0 && hasFocus)
        {
            XSetICFocus(_context);
        }
        else if (_context != 0)
        {
            XUnsetICFocus(_context);
        }
    }

    private string Compose(KeyEvent* press)
    {
        int status;
        var size = Xutf8LookupString(_context, press, _text, _text.Length, 0, &status);
        return _isTyping && status is 2 or 4 ? Encoding.UTF8.GetString(_text, 0, size) : "";
    }

    private SdlEvent[] TakeBack(KeyEvent key)
    {
        // Keys that were simulated for it have no time.
        bool IsSame((KeyEvent Key, SdlEvent Event) kept) => kept.Key.Code == key.Code && (key.Time == 0 || kept.Key.Time == key.Time);
        var first = _keptEvents.FindIndex(IsSame);
        if (first < 0)
        {
            return [];
        }
        var time = _keptEvents[first].Key.Time;
        var end = first + _keptEvents.Skip(first).TakeWhile(kept => kept.Key.Time == time && kept.Key.Code == key.Code).Count();
        SdlEvent[] events = [.. _keptEvents[first..end].Select(static kept => kept.Event)];
        // Those before it have been used up.
        _keptEvents.RemoveRange(0, end);
        return events;
    }

    [LibraryImport("libc", EntryPoint = "setlocale", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint SetLocale(int category, string locale);

    [LibraryImport(Library)]
    private static partial nint XCreateSimpleWindow(nint display, nint parent, int x, int y, uint width, uint height, uint borderWidth, nint border, nint background);

    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XSetLocaleModifiers(string modifiers);

    [LibraryImport(Library)]
    private static partial int XRegisterIMInstantiateCallback(nint display, nint database, nint name, nint className,
        delegate* unmanaged[Cdecl]<nint, nint, nint, void> callback, nint data);

    [LibraryImport(Library)]
    private static partial nint XOpenIM(nint display, nint database, nint name, nint className);

    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XSetIMValues(nint method, string name, void* value, nint end);

    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XCreateIC(nint method, string name1, nint value1, string name2, nint value2, string name3, nint value3, nint end);

    [LibraryImport(Library)]
    private static partial void XSetICFocus(nint context);

    [LibraryImport(Library)]
    private static partial void XUnsetICFocus(nint context);

    [LibraryImport(Library)]
    private static partial nint Xutf8ResetIC(nint context);

    [LibraryImport(Library)]
    private static partial nint XVaCreateNestedList(int unused, byte* name, void* value, nint end);

    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XSetICValues(nint context, string name, nint value, nint end);

    [LibraryImport(Library)]
    private static partial int XFilterEvent(KeyEvent* next, nint window);

    [LibraryImport(Library)]
    private static partial int Xutf8LookupString(nint context, KeyEvent* press, byte[] text, int size, nint symbol, int* status);

    [LibraryImport(Library)]
    private static partial int XFree(nint memory);

    /// <summary>The system's key event, as far as it is needed here.</summary>
    [StructLayout(LayoutKind.Explicit, Size = 192)]
    public struct KeyEvent
    {
        [FieldOffset(0)] public int Type;
        [FieldOffset(32)] public nint Window;
        [FieldOffset(56)] public uint Time;
        [FieldOffset(84)] public int Code;
    }

    /// <summary>How SDL passes on an event of the system.</summary>
    [StructLayout(LayoutKind.Explicit)]
    public struct Message
    {
        [FieldOffset(8)] public KeyEvent Event;
    }
}
