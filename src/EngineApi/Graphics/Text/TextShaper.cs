using HarfBuzzSharp;

namespace EngineApi;

/// <summary>Shapes text in writing systems whose letters join, stack or change places beside each other (Arabic, Hindi, Thai).</summary>
internal static class TextShaper
{
    /// <summary>Whether a text may need shaping; true for a few simple writing systems, too (Georgian). For most texts this check is the only cost.</summary>
    public static bool IsNeeded(ReadOnlySpan<char> text) => text.ContainsAnyInRange('\u0590', '\u1CFF') || text.ContainsAnyInRange('\uA800', '\uABFF')
        || text.ContainsAnyInRange('\uD802', '\uD83B') || text.ContainsAnyInRange('\uFB1D', '\uFDFF') || text.ContainsAnyInRange('\uFE70', '\uFEFC');

    /// <summary>Replaces the characters of each run, in one writing system and font, with the glyphs that they form together.</summary>
    public static void Shape(List<StyledGlyph> glyphs)
    {
        StyledGlyph[] characters = [.. glyphs];
        glyphs.Clear();
        for (int from = 0, to; from < characters.Length; from = to)
        {
            to = from + 1;
            if (GetFontFace(characters[from]) is not { } face)
            {
                glyphs.Add(characters[from]);
                continue;
            }
            var script = GetScript(characters[from]);
            while (to < characters.Length && (GetFontFace(characters[to]) == face || IsJoiner(characters[to].codepoint))
                && GetScript(characters[to]) is var next && (next == script || next == Script.Common || next == Script.Inherited))
            {
                to++;
            }
            var run = characters.AsSpan(from..to);
            var codepoints = Array.ConvertAll(characters[from..to], static character => character.codepoint);
            var starts = script == Script.Thai ? ThaiWordBreaker.FindWordStarts(codepoints) : [];
            foreach (var (glyph, first) in face.Shape(codepoints))
            {
                glyphs.Add(run[first] with { fontGlyph = glyph, startsThaiWord = starts.Contains(first) });
            }
        }
    }

    /// <summary>Null for characters that never change, and for those that no font has, which are shown as a smiley.</summary>
    private static FontFace? GetFontFace(in StyledGlyph character) =>
        NeedsShaping(character.codepoint) && character.fontGlyph.face?.HasCharacter(character.codepoint) == true ? character.fontGlyph.face : null;

    private static Script GetScript(in StyledGlyph character) => UnicodeFunctions.Default.GetScript(character.codepoint);

    private static bool NeedsShaping(int character) =>
        character is >= 0x0590 and <= 0x1CFF or >= 0xA800 and <= 0xABFF or >= 0xFB1D and <= 0xFDFF or >= 0xFE70 and <= 0xFEFC
        or >= 0x10800 and <= 0x1BFFF or >= 0x1E000 and <= 0x1EFFF;

    /// <summary>Invisible characters that decide whether the letters beside them join.</summary>
    private static bool IsJoiner(int character) => character is 0x200C or 0x200D;
}
