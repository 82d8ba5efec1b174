using System.Runtime.InteropServices;

namespace EngineApi;

/// <summary>A line of glyphs.</summary>
/// <param name="width">The width without trailing spaces.</param>
/// <param name="size">The size of the largest glyph.</param>
internal readonly record struct TextLine(int start, int end, float width, float size);

/// <summary>Breaks text into lines: between words, after hyphens and next to Chinese characters. Only words that are too long are split.</summary>
internal static class LineBreaker
{
    private const string ForbiddenAtStart = "、。，．！？；：）】》」』〉”’…—％%,.!?;:)]}";
    private const string ForbiddenAtEnd = "（【《「『〈“‘([{";

    public static void BreakLines(List<StyledGlyph> glyphs, float textSize, float maxWidth, List<TextLine> lines)
    {
        lines.Clear();
        var start = 0;
        while (start < glyphs.Count)
        {
            start = AddLine(CollectionsMarshal.AsSpan(glyphs), start, textSize, maxWidth, lines);
        }
        // An empty text, and one that ends with a line break, has an empty last line for the caret.
        if (glyphs.Count == 0 || glyphs[^1].isLineEnd)
        {
            lines.Add(new TextLine(glyphs.Count, glyphs.Count, 0, textSize));
        }
    }

    private static int AddLine(ReadOnlySpan<StyledGlyph> glyphs, int start, float textSize, float maxWidth, List<TextLine> lines)
    {
        var (pen, width, size) = (0f, 0f, 0f);
        var (breakAt, breakWidth, breakSize) = (-1, 0f, 0f);
        for (var i = start; i < glyphs.Length; i++)
        {
            ref readonly var glyph = ref glyphs[i];
            if (glyph.isLineEnd)
            {
                lines.Add(new TextLine(start, i + 1, width, Math.Max(size, size > 0 ? 0 : glyph.GetSize(textSize))));
                return i + 1;
            }
            if (i > start && CanBreakBetween(glyphs[i - 1], glyph))
            {
                (breakAt, breakWidth, breakSize) = (i, width, size);
            }
            pen += glyph.GetWidth(textSize);
            // The tolerance lets a text fit into the width that was measured for it.
            if (!glyph.isSpace && pen > maxWidth + 0.01f && i > start)
            {
                if (breakAt < 0)
                {
                    (breakAt, breakWidth, breakSize) = (i, width, size);
                    // Combined characters stay together.
                    while (breakAt > start + 1 && glyphs[breakAt].sourceIndex == glyphs[breakAt - 1].sourceIndex)
                    {
                        breakWidth -= glyphs[--breakAt].GetWidth(textSize);
                    }
                }
                lines.Add(new TextLine(start, breakAt, breakWidth, breakSize));
                return breakAt;
            }
            width = glyph.isSpace ? width : pen;
            size = Math.Max(size, glyph.GetSize(textSize));
        }
        lines.Add(new TextLine(start, glyphs.Length, width, size));
        return glyphs.Length;
    }

    private static bool CanBreakBetween(in StyledGlyph before, in StyledGlyph after)
    {
        if (after.isSpace)
        {
            return false;
        }
        if (before.isSpace || after.startsThaiWord && after.sourceIndex != before.sourceIndex)
        {
            return true;
        }
        return (IsWide(before.codepoint) || IsWide(after.codepoint) || before.codepoint == '-')
            && !(after.codepoint <= char.MaxValue && ForbiddenAtStart.Contains((char)after.codepoint))
            && !(before.codepoint <= char.MaxValue && ForbiddenAtEnd.Contains((char)before.codepoint));
    }

    /// <summary>Characters next to which lines may break: Chinese, Japanese, Korean, their punctuation, pictograms.</summary>
    private static bool IsWide(int codepoint) =>
        codepoint is >= 0x2E80 and <= 0x9FFF or >= 0xAC00 and <= 0xD7AF or >= 0xF900 and <= 0xFAFF or >= 0xFF00 and <= 0xFF60 or >= 0x1F000;
}
