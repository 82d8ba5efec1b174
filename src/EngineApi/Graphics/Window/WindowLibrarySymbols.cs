using System.Buffers.Binary;
using System.Runtime.InteropServices;
using System.Text;
using Microsoft.Win32.SafeHandles;
using Raylib_cs;

namespace EngineApi;

/// <summary>Finds functions and data that the window library doesn't export, in the symbol table of its file.</summary>
internal static unsafe partial class WindowLibrarySymbols
{
    // Numbers of the ELF format, whose file header is as long as a section header.
    private const int SectionHeaderSize = 64;
    private const int SymbolSize = 24;
    private const int SymbolTableType = 2;

    /// <summary>The address of a function; 0 if it isn't found, as in some builds of the library and outside of 64-bit Linux.</summary>
    public static nint FindFunction(string function) => FindSymbol(function).Address;

    /// <summary>The data under a name; empty if it isn't found.</summary>
    public static Span<nint> FindData(string name)
    {
        var (address, size) = FindSymbol(name);
        return new((void*)address, size / nint.Size);
    }

    /// <summary>Sets a callback of the window. Returns the previous callback; 0 if there was none, or if the setter isn't found.</summary>
    /// <param name="setter">The library's function, which takes the window and the new callback.</param>
    public static nint SetCallback(string setter, nint callback)
    {
        var getWindow = (delegate* unmanaged[Cdecl]<nint>)FindFunction("glfwGetCurrentContext");
        var setCallback = (delegate* unmanaged[Cdecl]<nint, nint, nint>)FindFunction(setter);
        return getWindow == null || setCallback == null ? 0 : setCallback(getWindow(), callback);
    }

    private static (nint Address, int Size) FindSymbol(string name)
    {
        if (!OperatingSystem.IsLinux() || !Environment.Is64BitProcess
            || !NativeLibrary.TryLoad(Raylib.NativeLibName, typeof(Raylib).Assembly, null, out var library)
            || !NativeLibrary.TryGetExport(library, nameof(Raylib.GetCharPressed), out var knownFunction) || dladdr(knownFunction, out var symbolInfo) == 0)
        {
            return default;
        }
        using var file = File.OpenHandle(Marshal.PtrToStringUTF8(symbolInfo.File)!);
        var (offset, size) = ReadSymbol(file, name);
        return offset == 0 ? default : (symbolInfo.BaseAddress + (nint)offset, (int)size);
    }

    private static (long Offset, long Size) ReadSymbol(SafeFileHandle file, string symbolName)
    {
        var fileHeader = Read(file, 0, SectionHeaderSize);
        var sections = Read(file, ReadInt64(fileHeader, 40), SectionHeaderSize * BinaryPrimitives.ReadUInt16LittleEndian(fileHeader.AsSpan(60)));
        for (var section = 0; section < sections.Length; section += SectionHeaderSize)
        {
            if (ReadInt32(sections, section + 4) == SymbolTableType)
            {
                var names = ReadSection(file, sections, ReadInt32(sections, section + 40) * SectionHeaderSize);
                var symbols = ReadSection(file, sections, section);
                // A symbol refers to its name by the position in the section of names.
                var namePosition = names.AsSpan().IndexOf(Encoding.ASCII.GetBytes($"\0{symbolName}\0")) + 1;
                for (var symbol = 0; namePosition > 0 && symbol < symbols.Length; symbol += SymbolSize)
                {
                    if (ReadInt32(symbols, symbol) == namePosition)
                    {
                        return (ReadInt64(symbols, symbol + 8), ReadInt64(symbols, symbol + 16));
                    }
                }
            }
        }
        return default;
    }

    private static byte[] ReadSection(SafeFileHandle file, byte[] sections, int section) =>
        Read(file, ReadInt64(sections, section + 24), (int)ReadInt64(sections, section + 32));

    private static byte[] Read(SafeFileHandle file, long from, int length)
    {
        var bytes = new byte[length];
        RandomAccess.Read(file, bytes, from);
        return bytes;
    }

    private static int ReadInt32(byte[] bytes, int at) => BinaryPrimitives.ReadInt32LittleEndian(bytes.AsSpan(at));

    private static long ReadInt64(byte[] bytes, int at) => BinaryPrimitives.ReadInt64LittleEndian(bytes.AsSpan(at));

    /// <summary>The system also fills in the nearest symbol, which isn't needed.</summary>
    [StructLayout(LayoutKind.Sequential, Size = 32)]
    private readonly struct SymbolInfo
    {
        public readonly nint File;
        public readonly nint BaseAddress;
    }

    [LibraryImport("libc")]
    private static partial int dladdr(nint address, out SymbolInfo symbolInfo);
}
