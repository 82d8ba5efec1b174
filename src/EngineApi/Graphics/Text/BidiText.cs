using System.Runtime.InteropServices;

namespace EngineApi;

/// <summary>
/// The order of bidirectional text: Arabic, Hebrew and their relatives run from right to left, but foreign names and numbers among them don't.
/// A paragraph follows its first word.
/// </summary>
internal sealed partial class BidiText
{
    private const string Library = "libfribidi.so.0";
    private const int FollowsText = 0x40;

    /// <summary>Without the library, all text runs from left to right.</summary>
    private static readonly bool s_isThere = NativeLibrary.TryLoad(Library, out _);

    private readonly int[] _letters;
    private readonly int[] _kinds;

    /// <summary>The embedding level of each character: those with odd ones run from right to left.</summary>
    private readonly sbyte[] _turns;

    /// <summary>The direction of the paragraph that each character is in.</summary>
    private readonly int[] _directions;

    public BidiText(int[] letters)
    {
        (_letters, _kinds, _turns, _directions) = (letters, new int[letters.Length], new sbyte[letters.Length], new int[letters.Length]);
        for (int from = 0, to; from < letters.Length && s_isThere; from = to)
        {
            to = Array.IndexOf(letters, '\n', from) + 1;
            to = to == 0 ? letters.Length : to;
            var (direction, brackets) = (FollowsText, new int[to - from]);
            fribidi_get_bidi_types(in letters[from], to - from, ref _kinds[from]);
            fribidi_get_bracket_types(in letters[from], to - from, in _kinds[from], brackets);
            _ = fribidi_get_par_embedding_levels_ex(in _kinds[from], brackets, to - from, ref direction, ref _turns[from]);
            _directions.AsSpan(from..to).Fill(direction);
        }
    }

    public static bool IsNeeded(ReadOnlySpan<char> text) => text.ContainsAnyInRange('\u0590', '\u08FF')
        || text.ContainsAnyInRange('\uD802', '\uD83B') || text.ContainsAnyInRange('\uFB1D', '\uFDFF') || text.ContainsAnyInRange('\uFE70', '\uFEFC');

    public bool RunsToTheLeft(int letter) => _turns[letter] % 2 != 0;

    /// <summary>Whether the lines of the paragraph begin at the right.</summary>
    public bool BeginsAtTheRight(int letter) => _directions[letter] % 2 != 0;

    /// <summary>The indices of a line's characters in visual order, from left to right.</summary>
    public int[] Of(int start, int end)
    {
        int[] order = [.. Enumerable.Range(start, end - start)];
        if (_turns.AsSpan(start..end).ContainsAnyExcept((sbyte)0))
        {
            _ = fribidi_reorder_line(0, in _kinds[start], end - start, 0, _directions[start], ref _turns[start], 0, order);
        }
        return order;
    }

    /// <summary>The character itself, or the mirrored bracket in right-to-left text.</summary>
    public int Facing(int letter)
    {
        var mirrored = _letters[letter];
        if (RunsToTheLeft(letter))
        {
            _ = fribidi_get_mirror_char(mirrored, out mirrored);
        }
        return mirrored;
    }

    [LibraryImport(Library)]
    private static partial void fribidi_get_bidi_types(in int letters, int count, ref int kinds);

    [LibraryImport(Library)]
    private static partial void fribidi_get_bracket_types(in int letters, int count, in int kinds, [Out] int[] brackets);

    [LibraryImport(Library)]
    private static partial sbyte fribidi_get_par_embedding_levels_ex(in int kinds, int[] brackets, int count, ref int direction, ref sbyte turns);

    [LibraryImport(Library)]
    private static partial sbyte fribidi_reorder_line(int options, in int kinds, int count, int from, int direction, ref sbyte turns, nint text, int[] order);

    [LibraryImport(Library)]
    private static partial int fribidi_get_mirror_char(int letter, out int mirrored);
}
