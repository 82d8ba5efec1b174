using System.Runtime.InteropServices;

namespace EngineApi;

/// <summary>A line of glyphs.</summary>
/// <param name="width">The width without trailing spaces.</param>
/// <param name="size">The size of the largest glyph.</param>
internal readonly record struct TextLine(int start, int end, float width, float size);

/// <summary>Breaks text into lines: between words, and between Chinese characters but not before closing punctuation.</summary>
internal static class LineBreaker
{
    private const string NeverFirst = "、。，．！？；：）】》」』〉”’…—％%,.!?;:)]}";
    private const string NeverLast = "（【《「『〈“‘([{";

    public static void Break(List<StyledGlyph> letters, float textSize, float room, List<TextLine> lines)
    {
        lines.Clear();
        var start = 0;
        while (start < letters.Count)
        {
            start = AddLine(CollectionsMarshal.AsSpan(letters), start, textSize, room, lines);
        }
        // An empty text, and one that ends with a line break, has an empty last line for the caret.
        if (letters.Count == 0 || letters[^1].isLineEnd)
        {
            lines.Add(new TextLine(letters.Count, letters.Count, 0, textSize));
        }
    }

    private static int AddLine(ReadOnlySpan<StyledGlyph> letters, int start, float textSize, float room, List<TextLine> lines)
    {
        var (pen, width, size) = (0f, 0f, 0f);
        var (breakAt, breakWidth, breakSize) = (-1, 0f, 0f);
        for (var i = start; i < letters.Length; i++)
        {
            ref readonly var letter = ref letters[i];
            if (letter.isLineEnd)
            {
                lines.Add(new TextLine(start, i + 1, width, Math.Max(size, size > 0 ? 0 : letter.SizeIn(textSize))));
                return i + 1;
            }
            if (i > start && MayBreak(letters[i - 1], letter))
            {
                (breakAt, breakWidth, breakSize) = (i, width, size);
            }
            pen += letter.WidthIn(textSize);
            // The tolerance lets a text fit into the width that was measured for it.
            if (!letter.isSpace && pen > room + 0.01f && i > start)
            {
                if (breakAt < 0)
                {
                    (breakAt, breakWidth, breakSize) = (i, width, size);
                    // Combined characters stay together.
                    while (breakAt > start + 1 && letters[breakAt].source == letters[breakAt - 1].source)
                    {
                        breakWidth -= letters[--breakAt].WidthIn(textSize);
                    }
                }
                lines.Add(new TextLine(start, breakAt, breakWidth, breakSize));
                return breakAt;
            }
            width = letter.isSpace ? width : pen;
            size = Math.Max(size, letter.SizeIn(textSize));
        }
        lines.Add(new TextLine(start, letters.Length, width, size));
        return letters.Length;
    }

    private static bool MayBreak(in StyledGlyph before, in StyledGlyph after)
    {
        if (after.isSpace)
        {
            return false;
        }
        if (before.isSpace || after.startsWord && after.source != before.source)
        {
            return true;
        }
        return (IsWide(before.codepoint) || IsWide(after.codepoint) || before.codepoint == '-')
            && !(after.codepoint <= char.MaxValue && NeverFirst.Contains((char)after.codepoint))
            && !(before.codepoint <= char.MaxValue && NeverLast.Contains((char)before.codepoint));
    }

    /// <summary>Characters between which lines may break anywhere: Chinese, Japanese, Korean, their punctuation, pictograms.</summary>
    private static bool IsWide(int codepoint) =>
        codepoint is >= 0x2E80 and <= 0x9FFF or >= 0xAC00 and <= 0xD7AF or >= 0xF900 and <= 0xFAFF or >= 0xFF00 and <= 0xFF60 or >= 0x1F000;
}
