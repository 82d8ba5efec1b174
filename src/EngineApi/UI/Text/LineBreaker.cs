using System.Runtime.InteropServices;

namespace EngineApi;

/// <summary>A line of letters.</summary>
/// <param name="width">Without the spaces at its end.</param>
/// <param name="size">That of its largest letter.</param>
internal readonly record struct TextLine(int start, int end, float width, float size);

/// <summary>Divides letters into lines: between words, and between Chinese characters but not before closing signs.</summary>
internal static class LineBreaker
{
    private const string NeverFirst = "、。，．！？；：）】》」』〉”’…—％%,.!?;:)]}";
    private const string NeverLast = "（【《「『〈“‘([{";

    public static void Break(List<Letter> letters, float textSize, float room, List<TextLine> lines)
    {
        lines.Clear();
        var start = 0;
        while (start < letters.Count)
        {
            start = AddLine(CollectionsMarshal.AsSpan(letters), start, textSize, room, lines);
        }
        // An empty text and one that ends with a line end have an empty line, for the caret to stand in.
        if (letters.Count == 0 || letters[^1].isLineEnd)
        {
            lines.Add(new TextLine(letters.Count, letters.Count, 0, textSize));
        }
    }

    private static int AddLine(ReadOnlySpan<Letter> letters, int start, float textSize, float room, List<TextLine> lines)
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
            // A little tolerance: a text must fit into the width that it was measured with.
            if (!letter.isSpace && pen > room + 0.01f && i > start)
            {
                if (breakAt < 0)
                {
                    (breakAt, breakWidth, breakSize) = (i, width, size);
                    // What several characters make together stays whole.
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

    private static bool MayBreak(in Letter before, in Letter after)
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

    /// <summary>Characters that stand by themselves: Chinese, Japanese, Korean, their punctuation, pictograms.</summary>
    private static bool IsWide(int codepoint) =>
        codepoint is >= 0x2E80 and <= 0x9FFF or >= 0xAC00 and <= 0xD7AF or >= 0xF900 and <= 0xFAFF or >= 0xFF00 and <= 0xFF60 or >= 0x1F000;
}
