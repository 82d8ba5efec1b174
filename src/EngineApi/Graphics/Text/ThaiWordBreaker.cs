using System.Runtime.InteropServices;

namespace EngineApi;

/// <summary>Finds the words in Thai text, which has no spaces between them, with the system's dictionary.</summary>
internal static partial class ThaiWordBreaker
{
    private const string Library = "libthai.so.0";

    private static readonly bool s_isAvailable = NativeLibrary.TryLoad(Library, out _);

    /// <summary>The indices at which words begin, without the first one. Empty if the system has no dictionary.</summary>
    public static ReadOnlySpan<int> FindWordStarts(int[] codepoints)
    {
        var starts = new int[codepoints.Length];
        return starts.AsSpan(0, s_isAvailable ? Math.Max(0, th_wbrk([.. codepoints, 0], starts, (nuint)starts.Length)) : 0);
    }

    [LibraryImport(Library)]
    private static partial int th_wbrk(int[] text, [Out] int[] starts, nuint maxStarts);
}
