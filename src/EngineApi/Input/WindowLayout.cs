using System.Runtime.InteropServices;
using System.Text;

namespace EngineApi;

/// <summary>What the desktop's keyboard has on its keys, which the window library doesn't tell.</summary>
internal sealed unsafe partial class WindowLayout
{
    private const string Library = "libX11.so.6";
    private const uint AnyKeyboard = 0x100;
    private const int GroupInState = 0;
    private const int MostGroups = 4;
    private const int LookEvery = 500;
    private const char LastLatin = 'ɏ';

    /// <summary>The rows of a keyboard from its first key on, as the system numbers them.</summary>
    private static readonly (int First, string Keys)[] s_rows = [(10, "1234567890-="), (24, "qwertyuiop[]"), (38, "asdfghjkl;'`"), (51, "\\zxcvbnm,./")];

    /// <summary>Older alphabets are numbered as in these encodings, each with a page of its own.</summary>
    private static readonly Dictionary<uint, string> s_pages = new()
    {
        [1] = "iso-8859-2", [2] = "iso-8859-3", [3] = "iso-8859-4", [5] = "iso-8859-6", [6] = "koi8-r", [7] = "iso-8859-7", [12] = "iso-8859-8", [13] = "windows-874",
    };

    private readonly nint _display = Open();
    private readonly byte[] _state = new byte[64];
    private int _group;
    private long _nextLook;

    /// <summary>The small letter or sign on a key; 0 when nobody knows. Of two alphabets on one keyboard it is the Latin one, by which shortcuts go.</summary>
    public char SignOn(KeyCode key)
    {
        if (_display == 0 || NumberOf((char)key) is not { } number)
        {
            return '\0';
        }
        Look();
        var usual = Letter(number, _group);
        // French digits are typed with Shift, and still what one calls the key.
        if (Letter(number, _group, 1) is >= '0' and <= '9' and var digit)
        {
            return digit;
        }
        for (var group = 0; group < MostGroups && usual > LastLatin; group++)
        {
            if (Letter(number, group) is > ' ' and <= LastLatin and var latin)
            {
                return latin;
            }
        }
        return usual;
    }

    private static nint Open()
    {
        try
        {
            return XOpenDisplay(0);
        }
        catch (DllNotFoundException)
        {
            return 0;
        }
    }

    private static int? NumberOf(char key)
    {
        foreach (var (first, keys) in s_rows)
        {
            if (keys.IndexOf(key) is >= 0 and var place)
            {
                return first + place;
            }
        }
        return null;
    }

    /// <summary>People change between languages while they play.</summary>
    private void Look()
    {
        if (Environment.TickCount64 < _nextLook)
        {
            return;
        }
        _nextLook = Environment.TickCount64 + LookEvery;
        var happened = stackalloc byte[192];
        while (XPending(_display) > 0)
        {
            _ = XNextEvent(_display, happened);
            _ = XRefreshKeyboardMapping(happened);
        }
        fixed (byte* state = _state)
        {
            _group = XkbGetState(_display, AnyKeyboard, state) == 0 ? state[GroupInState] : 0;
        }
    }

    /// <summary>Signs are numbered by Unicode, by an older encoding, or, where they wait for a letter to stand on, by their own list.</summary>
    private char Letter(int key, int group, int level = 0) => XkbKeycodeToKeysym(_display, (byte)key, group, level) switch
    {
        0xfe50 => '`',
        0xfe51 => '´',
        0xfe52 => '^',
        0xfe53 => '~',
        0xfe57 => '¨',
        (> 0x20 and < 0x7f or > 0xa0 and < 0x100) and var sign => (char)sign,
        > 0x1000000 and < 0x1010000 and var sign => (char)(sign - 0x1000000),
        < 0x1000 and var sign when s_pages.TryGetValue((uint)sign >> 8, out var page) =>
            CodePagesEncodingProvider.Instance.GetEncoding(page)?.GetString([(byte)sign]) is [var letter] ? letter : '\0',
        _ => '\0',
    };

    [LibraryImport(Library)] private static partial nint XOpenDisplay(nint name);

    [LibraryImport(Library)] private static partial int XPending(nint display);

    [LibraryImport(Library)] private static partial int XNextEvent(nint display, byte* happened);

    [LibraryImport(Library)] private static partial int XRefreshKeyboardMapping(byte* happened);

    [LibraryImport(Library)] private static partial int XkbGetState(nint display, uint keyboard, byte* state);

    [LibraryImport(Library)] private static partial nuint XkbKeycodeToKeysym(nint display, byte key, int group, int level);
}
