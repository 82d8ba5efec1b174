using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;
using static EngineApi.Sdl;

namespace EngineApi;

/// <summary>
/// Passes keys to the input method of an X11 desktop while the player types: it composes text from them, as for Chinese. SDL would do so, too, but then Korean
/// players have neither Space nor Return, some input methods compose nothing, and others nothing more after they were restarted.
/// </summary>
internal unsafe partial class X11InputMethod
{
    private const string Library = "libX11.so.6";
    private const int Press = 2, Release = 3, MappingChange = 34;

    private static readonly string? s_setting = Environment.GetEnvironmentVariable("XMODIFIERS");
    private static X11InputMethod? s_instance;

    /// <summary>A connection of its own, on which only the answers of the input method arrive. On SDL's, they would come late and in a wrong order.</summary>
    private readonly nint _display;

    private readonly nint _window;
    private readonly byte[] _text = new byte[8192];

    /// <summary>0 while the input method isn't running.</summary>
    private nint _method;
    private nint _context;
    private bool _isTyping;

    protected X11InputMethod()
    {
    }

    private X11InputMethod(nint window)
    {
        s_instance = this;
        (_display, _window) = (XOpenDisplay(0), window);
        // The first one stays if the player's own isn't installed: without any, only English letters would arrive.
        SetLocale(0, "C.UTF-8");
        SetLocale(0, "");
        XSetLocaleModifiers(s_setting!);
        XRegisterIMInstantiateCallback(_display, 0, 0, 0, &OnStarted, 0);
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
        !string.IsNullOrEmpty(s_setting) && X11.Find(window).Window is not 0 and var number ? new(number) : null;

    public void Start()
    {
        _isTyping = true;
        if (_context != 0)
        {
            XSetICFocus(_context);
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

    /// <summary>Offers a new key to the input method. True if it keeps the key for now. Read its earlier answers first: Xlib would mix them up.</summary>
    public virtual bool TryOffer(KeyEvent key)
    {
        key.Display = _display;
        // What SDL has composed, such as a letter with an accent, has no code.
        return _isTyping && _context != 0 && key.Type is Press or Release && key.Code != 0 && XFilterEvent(&key, 0) != 0;
    }

    /// <summary>The next text that the input method has composed, with a key that has no code, or a key that it sends back. Null if there is none.</summary>
    public virtual (KeyEvent Key, string Text)? TryRead()
    {
        KeyEvent next;
        while (XPending(_display) != 0)
        {
            XNextEvent(_display, &next);
            if (XFilterEvent(&next, 0) != 0)
            {
                continue;
            }
            if (next.Type == MappingChange)
            {
                XRefreshKeyboardMapping(&next);
            }
            else if (next.Type == Press && _context != 0)
            {
                int status;
                var size = Xutf8LookupString(_context, &next, _text, _text.Length, 0, &status);
                // Return, Ctrl+A and the like have control characters.
                return (next, _isTyping && status is 2 or 4 && _text[0] is >= 0x20 and not 0x7F ? Encoding.UTF8.GetString(_text, 0, size) : "");
            }
        }
        return null;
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
        _context = XCreateIC(_method, "inputStyle", OwnWindow, "clientWindow", _window, "focusWindow", _window, 0);
        if (_isTyping)
        {
            Start();
        }
    }

    [LibraryImport("libc", EntryPoint = "setlocale", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint SetLocale(int category, string locale);

    [LibraryImport(Library)]
    private static partial nint XOpenDisplay(nint name);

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
    private static partial nint Xutf8ResetIC(nint context);

    [LibraryImport(Library)]
    private static partial nint XVaCreateNestedList(int unused, byte* name, void* value, nint end);

    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XSetICValues(nint context, string name, nint value, nint end);

    [LibraryImport(Library)]
    private static partial int XPending(nint display);

    [LibraryImport(Library)]
    private static partial int XNextEvent(nint display, KeyEvent* next);

    [LibraryImport(Library)]
    private static partial int XFilterEvent(KeyEvent* next, nint window);

    [LibraryImport(Library)]
    private static partial int XRefreshKeyboardMapping(KeyEvent* change);

    [LibraryImport(Library)]
    private static partial int Xutf8LookupString(nint context, KeyEvent* press, byte[] text, int size, nint symbol, int* status);

    [LibraryImport(Library)]
    private static partial int XFree(nint memory);

    /// <summary>The system's key event, as far as it is needed here.</summary>
    [StructLayout(LayoutKind.Explicit, Size = 192)]
    public struct KeyEvent
    {
        [FieldOffset(0)] public int Type;
        [FieldOffset(24)] public nint Display;
        [FieldOffset(56)] public uint Time;
        [FieldOffset(80)] public int Modifiers;
        [FieldOffset(84)] public int Code;

        public readonly SdlEvent.Modifiers HeldModifiers =>
            (SdlEvent.Modifiers)((Modifiers & 1) | (Modifiers & 4) << 4 | (Modifiers & 8) << 5 | (Modifiers & 64) << 4);
    }

    /// <summary>How SDL passes on an event of the system.</summary>
    [StructLayout(LayoutKind.Explicit)]
    public struct Message
    {
        [FieldOffset(8)] public KeyEvent Event;
    }
}
