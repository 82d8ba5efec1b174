using System.Runtime.InteropServices;

namespace EngineApi.Lua;

/// <summary>
/// Loads LuaJIT where it can work. Its machine code must lie within 1 GB of the library, but the .NET runtime reserves gigabytes of
/// addresses for itself: now and then both sides of the library are full, and every loop runs a thousand times slower while LuaJIT
/// looks for room in vain.
/// </summary>
internal static partial class LuaJitLoader
{
    private const nuint Room = 2u << 30;

    /// <summary>Less than the library takes.</summary>
    private const nuint Plug = 512 << 10;

    private const int Now = 0x2;
    private const int Global = 0x100;
    private const int PrivateAnonymousUnreserved = 0x02 | 0x20 | 0x4000;

    /// <summary>0 when the library isn't there.</summary>
    public static nint Load(string library)
    {
        // The system takes the highest gap that is large enough. With all gaps above the room plugged, the library comes to lie
        // right below it.
        var room = mmap(0, Room, 0, PrivateAnonymousUnreserved, -1, 0);
        var plugs = new Stack<nint>();
        while (room > 0 && plugs.Count < 10_000)
        {
            var plug = mmap(0, Plug, 0, PrivateAnonymousUnreserved, -1, 0);
            if (plug <= 0)
            {
                break;
            }
            plugs.Push(plug);
            if (plug < room)
            {
                munmap(plugs.Pop(), Plug);
                break;
            }
        }
        // The native Lua modules look its symbols up in the whole program, so they must be visible there.
        var handle = dlopen(library, Now | Global);
        while (plugs.TryPop(out var plug))
        {
            munmap(plug, Plug);
        }
        if (room > 0)
        {
            munmap(room, Room);
        }
        return handle;
    }

    /// <summary>A Lua module's opening function from its shared library, or 0.</summary>
    public static nint FindOpener(string library, string function) =>
        dlopen(library, Now) is var handle and not 0 && NativeLibrary.TryGetExport(handle, function, out var address) ? address : 0;

    [LibraryImport("libc", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint dlopen(string file, int flags);

    [LibraryImport("libc")]
    private static partial nint mmap(nint address, nuint length, int protection, int flags, int file, nint offset);

    [LibraryImport("libc")]
    private static partial int munmap(nint address, nuint length);
}
