using System.Runtime.InteropServices;

namespace EngineApi;

/// <summary>
/// The order of bidirectional text: Arabic, Hebrew and their relatives run from right to left, but foreign names and numbers among them don't.
/// A paragraph has the direction of its first word.
/// </summary>
internal sealed partial class BidiText
{
    private const string Library = "libfribidi.so.0";
    private const int DirectionFromText = 0x40;

    /// <summary>Without the library, all text runs from left to right.</summary>
    private static readonly bool s_isAvailable = NativeLibrary.TryLoad(Library, out _);

    private readonly int[] _codepoints;
    private readonly int[] _bidiTypes;

    /// <summary>The embedding level of each character. Characters with an odd level run from right to left.</summary>
    private readonly sbyte[] _levels;

    /// <summary>The direction of the paragraph that each character is in.</summary>
    private readonly int[] _directions;

    public BidiText(int[] codepoints)
    {
        _codepoints = codepoints;
        _bidiTypes = new int[codepoints.Length];
        _levels = new sbyte[codepoints.Length];
        _directions = new int[codepoints.Length];
        for (int from = 0, to; from < codepoints.Length && s_isAvailable; from = to)
        {
            to = Array.IndexOf(codepoints, '\n', from) + 1;
            to = to == 0 ? codepoints.Length : to;
            var (direction, brackets) = (DirectionFromText, new int[to - from]);
            fribidi_get_bidi_types(in codepoints[from], to - from, ref _bidiTypes[from]);
            fribidi_get_bracket_types(in codepoints[from], to - from, in _bidiTypes[from], brackets);
            _ = fribidi_get_par_embedding_levels_ex(in _bidiTypes[from], brackets, to - from, ref direction, ref _levels[from]);
            _directions.AsSpan(from..to).Fill(direction);
        }
    }

    public static bool IsNeeded(ReadOnlySpan<char> text) => text.ContainsAnyInRange('\u0590', '\u08FF')
        || text.ContainsAnyInRange('\uD802', '\uD83B') || text.ContainsAnyInRange('\uFB1D', '\uFDFF') || text.ContainsAnyInRange('\uFE70', '\uFEFC');

    public bool IsRightToLeft(int index) => _levels[index] % 2 != 0;

    /// <summary>Whether the lines of the paragraph begin at the right.</summary>
    public bool StartsAtRight(int index) => _directions[index] % 2 != 0;

    /// <summary>The indices of a line's characters in visual order, from left to right.</summary>
    public int[] GetVisualOrder(int start, int end)
    {
        int[] order = [.. Enumerable.Range(start, end - start)];
        if (_levels.AsSpan(start..end).ContainsAnyExcept((sbyte)0))
        {
            _ = fribidi_reorder_line(0, in _bidiTypes[start], end - start, 0, _directions[start], ref _levels[start], 0, order);
        }
        return order;
    }

    /// <summary>The character itself, or the mirrored bracket in right-to-left text.</summary>
    public int GetMirrored(int index)
    {
        var mirrored = _codepoints[index];
        if (IsRightToLeft(index))
        {
            _ = fribidi_get_mirror_char(mirrored, out mirrored);
        }
        return mirrored;
    }

    [LibraryImport(Library)]
    private static partial void fribidi_get_bidi_types(in int codepoints, int count, ref int bidiTypes);

    [LibraryImport(Library)]
    private static partial void fribidi_get_bracket_types(in int codepoints, int count, in int bidiTypes, [Out] int[] brackets);

    [LibraryImport(Library)]
    private static partial sbyte fribidi_get_par_embedding_levels_ex(in int bidiTypes, int[] brackets, int count, ref int direction, ref sbyte levels);

    [LibraryImport(Library)]
    private static partial sbyte fribidi_reorder_line(
        int options, in int bidiTypes, int count, int from, int direction, ref sbyte levels, nint text, int[] order);

    [LibraryImport(Library)]
    private static partial int fribidi_get_mirror_char(int codepoint, out int mirrored);
}
