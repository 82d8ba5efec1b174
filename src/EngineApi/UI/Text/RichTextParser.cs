using System.Globalization;
using System.Text;

namespace EngineApi;

/// <summary>
/// Turns a text into styled glyphs. With rich text, <c>b</c>, <c>i</c>, <c>color=#RRGGBB</c> and <c>size=20</c> in angle brackets style what follows, up
/// to their closing tags. Other tags, and those that are never closed, are shown as text.
/// </summary>
internal sealed class RichTextParser
{
    private const float SpacesPerTab = 4;

    /// <summary>Anything longer between angle brackets is no tag, so that parsing one always costs the same.</summary>
    private const int LongestTag = 64;

    private static readonly string[] s_ends = ["</b>", "</i>", "</color>", "</size>"];

    private readonly Stack<Style> _open = new();

    /// <summary>The last index of each closing tag.</summary>
    private readonly int[] _lastEnds = new int[s_ends.Length];

    private readonly record struct Style(string Tag, Color32 Color, float Size, FontStyle Font);

    public void Read(string text, in TextGenerationSettings settings, List<StyledGlyph> letters)
    {
        letters.Clear();
        _open.Clear();
        for (var i = 0; i < s_ends.Length; i++)
        {
            _lastEnds[i] = settings.richText ? text.LastIndexOf(s_ends[i], StringComparison.Ordinal) : -1;
        }
        var style = new Style("", settings.color, 0, settings.fontStyle);
        var at = 0;
        while (at < text.Length)
        {
            if (settings.richText && text[at] == '<' && TryTag(text, at, ref style, out var length))
            {
                at += length;
                continue;
            }
            if (Rune.DecodeFromUtf16(text.AsSpan(at), out var rune, out var used) != System.Buffers.OperationStatus.Done)
            {
                rune = Rune.ReplacementChar;
            }
            if (rune.Value != '\r')
            {
                letters.Add(new StyledGlyph(at, rune.Value, ShapedGlyphOf(rune.Value, settings), style.Size, style.Font, style.Color));
            }
            at += used;
        }
        if (TextShaper.IsIn(text))
        {
            TextShaper.Shape(letters);
        }
    }

    private static ShapedGlyph ShapedGlyphOf(int codepoint, in TextGenerationSettings settings) => codepoint switch
    {
        '\n' => ShapedGlyph.nothing,
        '\t' => settings.font.ShapedGlyphOf(' ') with { advance = settings.font.ShapedGlyphOf(' ').advance * SpacesPerTab },
        >= '0' and <= '9' when settings.evenDigits => settings.font.EvenDigitOf(codepoint),
        _ => settings.font.ShapedGlyphOf(codepoint),
    };

    private bool TryTag(string text, int at, ref Style style, out int length)
    {
        length = 0;
        var content = text.AsSpan(at + 1, Math.Min(LongestTag, text.Length - at - 1));
        var end = content.IndexOf('>');
        if (end < 0)
        {
            return false;
        }
        length = end + 2;
        content = content[..end];
        if (content.StartsWith("/"))
        {
            if (_open.Count == 0 || !content[1..].SequenceEqual(style.Tag))
            {
                return false;
            }
            style = _open.Pop();
            return true;
        }
        var equals = content.IndexOf('=');
        var value = equals < 0 ? default : content[(equals + 1)..].Trim('"');
        Style? next = (equals < 0 ? content : content[..equals]) switch
        {
            "b" => style with { Tag = "b", Font = style.Font | FontStyle.Bold },
            "i" => style with { Tag = "i", Font = style.Font | FontStyle.Italic },
            "color" when ColorUtility.TryParseHtmlString(value.ToString(), out var color) =>
                style with { Tag = "color", Color = color with { a = color.a * style.Color.a / 255f } },
            "size" when float.TryParse(value, NumberStyles.None, CultureInfo.InvariantCulture, out var size) && size is > 0 and < 1000 =>
                style with { Tag = "size", Size = size },
            _ => null,
        };
        if (next is not { } inner || !IsClosed(at, inner.Tag))
        {
            return false;
        }
        _open.Push(style);
        style = inner;
        return true;
    }

    private bool IsClosed(int at, string tag) => _lastEnds[Array.FindIndex(s_ends, end => end.AsSpan(2, end.Length - 3).SequenceEqual(tag))] > at;
}
