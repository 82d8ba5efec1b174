using System.Buffers.Binary;
using System.Runtime.InteropServices;
using System.Text;
using Microsoft.Win32.SafeHandles;
using Raylib_cs;

namespace EngineApi;

/// <summary>Finds functions and data in the window library that it doesn't export.</summary>
internal static unsafe partial class WindowLibrary
{
    private const int SectionSize = 64;
    private const int SymbolSize = 24;
    private const int SymbolTable = 2;

    /// <summary>The address of a function, or 0 if the library or the system is a different one.</summary>
    public static nint Find(string function) => Locate(function).Address;

    /// <summary>The data under a name; empty where <see cref="Find"/> returns 0.</summary>
    public static Span<nint> FindData(string name)
    {
        var (address, size) = Locate(name);
        return new((void*)address, size / nint.Size);
    }

    /// <summary>Sets a callback of the window. Returns the one before; 0 if there was none, or if the library is a different one.</summary>
    /// <param name="setter">The library's function, which takes the window and the new callback.</param>
    public static nint Listen(string setter, nint listener)
    {
        var window = (delegate* unmanaged[Cdecl]<nint>)Find("glfwGetCurrentContext");
        var listen = (delegate* unmanaged[Cdecl]<nint, nint, nint>)Find(setter);
        return window == null || listen == null ? 0 : listen(window(), listener);
    }

    private static (nint Address, int Size) Locate(string name)
    {
        if (!OperatingSystem.IsLinux() || !Environment.Is64BitProcess
            || !NativeLibrary.TryLoad(Raylib.NativeLibName, typeof(Raylib).Assembly, null, out var library)
            || !NativeLibrary.TryGetExport(library, nameof(Raylib.GetCharPressed), out var known) || dladdr(known, out var place) == 0)
        {
            return default;
        }
        using var file = File.OpenHandle(Marshal.PtrToStringUTF8(place.File)!);
        var (offset, size) = LookUp(file, name);
        return offset == 0 ? default : (place.Begin + (nint)offset, (int)size);
    }

    private static (long Offset, long Size) LookUp(SafeFileHandle file, string wanted)
    {
        var head = Read(file, 0, SectionSize);
        var sections = Read(file, Long(head, 40), SectionSize * BinaryPrimitives.ReadUInt16LittleEndian(head.AsSpan(60)));
        for (var section = 0; section < sections.Length; section += SectionSize)
        {
            if (Int(sections, section + 4) == SymbolTable)
            {
                var names = ReadSection(file, sections, Int(sections, section + 40) * SectionSize);
                var symbols = ReadSection(file, sections, section);
                var name = names.AsSpan().IndexOf(Encoding.ASCII.GetBytes($"\0{wanted}\0")) + 1;
                for (var symbol = 0; name > 0 && symbol < symbols.Length; symbol += SymbolSize)
                {
                    if (Int(symbols, symbol) == name)
                    {
                        return (Long(symbols, symbol + 8), Long(symbols, symbol + 16));
                    }
                }
            }
        }
        return default;
    }

    private static byte[] ReadSection(SafeFileHandle file, byte[] sections, int section) =>
        Read(file, Long(sections, section + 24), (int)Long(sections, section + 32));

    private static byte[] Read(SafeFileHandle file, long from, int length)
    {
        var bytes = new byte[length];
        RandomAccess.Read(file, bytes, from);
        return bytes;
    }

    private static int Int(byte[] bytes, int at) => BinaryPrimitives.ReadInt32LittleEndian(bytes.AsSpan(at));

    private static long Long(byte[] bytes, int at) => BinaryPrimitives.ReadInt64LittleEndian(bytes.AsSpan(at));

    /// <summary>The system also fills in the nearest symbol, which isn't needed.</summary>
    [StructLayout(LayoutKind.Sequential, Size = 32)]
    private readonly struct Place
    {
        public readonly nint File;
        public readonly nint Begin;
    }

    [LibraryImport("libc")]
    private static partial int dladdr(nint address, out Place place);
}
