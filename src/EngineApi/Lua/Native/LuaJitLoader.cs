using System.Runtime.InteropServices;

namespace EngineApi.Lua;

/// <summary>
/// Loads LuaJIT at an address where it can work. Its machine code must be within 1 GB of the library, but the .NET runtime reserves gigabytes of
/// addresses for itself: sometimes both sides of the library are full, and every loop runs a thousand times slower while LuaJIT
/// searches for free space in vain.
/// </summary>
internal static partial class LuaJitLoader
{
    private const nuint ReservedSize = 2u << 30;

    /// <summary>Smaller than the library, so that the plugs leave no gap into which it fits.</summary>
    private const nuint PlugSize = 512 << 10;

    private const int ResolveNow = 0x2;
    private const int Global = 0x100;
    private const int AddressesOnly = 0x02 | 0x20 | 0x4000;

    /// <summary>0 if the library can't be loaded.</summary>
    public static nint Load(string library)
    {
        // The system uses the highest gap that is large enough. This reserves free space for the machine code, and plugs all gaps above it, so that the library
        // is loaded right below that space.
        var reserved = mmap(0, ReservedSize, 0, AddressesOnly, -1, 0);
        var plugs = new Stack<nint>();
        while (reserved > 0 && plugs.Count < 10_000)
        {
            var plug = mmap(0, PlugSize, 0, AddressesOnly, -1, 0);
            if (plug <= 0)
            {
                break;
            }
            plugs.Push(plug);
            if (plug < reserved)
            {
                munmap(plugs.Pop(), PlugSize);
                break;
            }
        }
        // Global, since the native Lua modules look up its symbols in the whole program.
        var handle = dlopen(library, ResolveNow | Global);
        if (handle == 0)
        {
            // ./package puts the library beside the program.
            handle = dlopen(Path.Combine(AppContext.BaseDirectory, library), ResolveNow | Global);
        }
        while (plugs.TryPop(out var plug))
        {
            munmap(plug, PlugSize);
        }
        if (reserved > 0)
        {
            munmap(reserved, ReservedSize);
        }
        return handle;
    }

    /// <summary>The function that opens a Lua module from its shared library, or 0.</summary>
    public static nint FindOpener(string library, string function) =>
        dlopen(library, ResolveNow) is var handle and not 0 && NativeLibrary.TryGetExport(handle, function, out var address) ? address : 0;

    [LibraryImport("libc", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint dlopen(string file, int flags);

    [LibraryImport("libc")]
    private static partial nint mmap(nint address, nuint length, int protection, int flags, int file, nint offset);

    [LibraryImport("libc")]
    private static partial int munmap(nint address, nuint length);
}
