using HarfBuzzSharp;

namespace EngineApi;

/// <summary>Shapes text in scripts whose letters join, stack or change places beside each other (Arabic, Hindi, Thai).</summary>
internal static class TextShaper
{
    /// <summary>Whether a text has such characters. Few do, and the others take no more time than this check.</summary>
    public static bool IsIn(ReadOnlySpan<char> text) => text.ContainsAnyInRange('\u0590', '\u1CFF') || text.ContainsAnyInRange('\uA800', '\uABFF')
        || text.ContainsAnyInRange('\uD802', '\uD83B') || text.ContainsAnyInRange('\uFB1D', '\uFDFF') || text.ContainsAnyInRange('\uFE70', '\uFEFC');

    /// <summary>Replaces the characters of each word with the glyphs that they form together.</summary>
    public static void Shape(List<StyledGlyph> letters)
    {
        StyledGlyph[] single = [.. letters];
        letters.Clear();
        for (int from = 0, to; from < single.Length; from = to)
        {
            to = from + 1;
            if (FaceOf(single[from]) is not { } face)
            {
                letters.Add(single[from]);
                continue;
            }
            var script = ScriptOf(single[from]);
            while (to < single.Length && (FaceOf(single[to]) == face || IsJoiner(single[to].codepoint))
                && ScriptOf(single[to]) is var next && (next == script || next == Script.Common || next == Script.Inherited))
            {
                to++;
            }
            var word = single.AsSpan(from..to);
            var codepoints = Array.ConvertAll(single[from..to], static letter => letter.codepoint);
            var starts = script == Script.Thai ? ThaiWordBreaker.Starts(codepoints) : [];
            foreach (var (glyph, first) in face.Shape(codepoints))
            {
                letters.Add(word[first] with { shapedGlyph = glyph, startsWord = starts.Contains(first) });
            }
        }
    }

    /// <summary>Null for characters that never change, and for those that no font has, which are shown as a smiley.</summary>
    private static FontFace? FaceOf(in StyledGlyph letter) =>
        IsShaped(letter.codepoint) && letter.shapedGlyph.face?.Has(letter.codepoint) == true ? letter.shapedGlyph.face : null;

    private static Script ScriptOf(in StyledGlyph letter) => UnicodeFunctions.Default.GetScript(letter.codepoint);

    private static bool IsShaped(int letter) => letter is >= 0x0590 and <= 0x1CFF or >= 0xA800 and <= 0xABFF or >= 0xFB1D and <= 0xFDFF or >= 0xFE70 and <= 0xFEFC
        or >= 0x10800 and <= 0x1BFFF or >= 0x1E000 and <= 0x1EFFF;

    /// <summary>Invisible characters that decide whether the letters beside them join.</summary>
    private static bool IsJoiner(int letter) => letter is 0x200C or 0x200D;
}
