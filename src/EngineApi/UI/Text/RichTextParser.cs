/*
 * Walks the string once from left to right and appends to the caller's list. Parse hands each "<"
 * to TryParseTag, which changes the current style by reference; whatever it refuses is decoded as
 * ordinary characters. Enclosing styles wait on a stack until their closing tag pops them. The
 * stack and the table of closing tags are fields refilled by each Parse, so one instance can't
 * serve two calls at once.
 */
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

    /// <summary>Anything longer between angle brackets is no tag, which limits the time for parsing one.</summary>
    private const int MaxTagLength = 64;

    /// <summary>
    /// Each tag name that TryParseTag accepts needs an entry here: IsClosed would otherwise index
    /// with -1 and throw.
    /// </summary>
    private static readonly string[] s_closingTags = ["</b>", "</i>", "</color>", "</size>"];

    private readonly Stack<Style> _outerStyles = new();

    /// <summary>The last index of each closing tag.</summary>
    private readonly int[] _lastClosingTags = new int[s_closingTags.Length];

    /// <param name="Size">0 for the font size of the whole text.</param>
    private readonly record struct Style(string Tag, Color32 Color, float Size, FontStyle Font);

    public void Parse(string text, in TextGenerationSettings settings, List<StyledGlyph> glyphs)
    {
        glyphs.Clear();
        // Styles can be left over from the last text: in "<b><i>x</b></i>" the bold is never
        // popped.
        _outerStyles.Clear();
        for (var i = 0; i < s_closingTags.Length; i++)
        {
            // Searched once per text, so that IsClosed needs only a comparison for each tag.
            _lastClosingTags[i] = settings.richText ? text.LastIndexOf(s_closingTags[i], StringComparison.Ordinal) : -1;
        }
        var style = new Style("", settings.color, 0, settings.fontStyle);
        var index = 0;
        while (index < text.Length)
        {
            if (settings.richText && text[index] == '<' && TryParseTag(text, index, ref style, out var length))
            {
                index += length;
                continue;
            }
            // A lone surrogate still consumes one unit, so the loop moves on.
            if (Rune.DecodeFromUtf16(text.AsSpan(index), out var rune, out var used) != System.Buffers.OperationStatus.Done)
            {
                rune = Rune.ReplacementChar;
            }
            // "\r\n" gives a single line end; the index still counts the "\r", so source indices
            // match the text.
            if (rune.Value != '\r')
            {
                glyphs.Add(new StyledGlyph(index, rune.Value, GetFontGlyph(rune.Value, settings), style.Size, style.Font, style.Color));
            }
            index += used;
        }
        if (TextShaper.IsNeeded(text))
        {
            TextShaper.Shape(glyphs);
        }
    }

    private static FontGlyph GetFontGlyph(int codepoint, in TextGenerationSettings settings) => codepoint switch
    {
        '\n' => FontGlyph.empty,
        '\t' => settings.font.GetFontGlyph(' ') with { advance = settings.font.GetFontGlyph(' ').advance * SpacesPerTab },
        >= '0' and <= '9' when settings.evenDigits => settings.font.GetMonospacedDigit(codepoint),
        _ => settings.font.GetFontGlyph(codepoint),
    };

    private bool TryParseTag(string text, int index, ref Style style, out int length)
    {
        length = 0;
        var content = text.AsSpan(index + 1, Math.Min(MaxTagLength, text.Length - index - 1));
        var end = content.IndexOf('>');
        if (end < 0)
        {
            return false;
        }
        // Adds both brackets: "<b>" has its end at 1 and a length of 3.
        length = end + 2;
        content = content[..end];
        if (content.StartsWith("/"))
        {
            // Only the innermost open tag can be closed. The count guards against "</>", which
            // would match the base style's empty tag and pop an empty stack.
            if (_outerStyles.Count == 0 || !content[1..].SequenceEqual(style.Tag))
            {
                return false;
            }
            style = _outerStyles.Pop();
            return true;
        }
        var equals = content.IndexOf('=');
        var value = equals < 0 ? default : content[(equals + 1)..].Trim('"');
        // Alpha multiplies with that of the enclosing style, so a faded text stays faded inside
        // color tags, while a size replaces the outer one. NumberStyles.None admits digits only:
        // "1.5" and "+20" are no sizes.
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
        // Leaves before anything is pushed, so a refused tag changes neither style nor stack.
        if (next is not { } inner || !IsClosed(index, inner.Tag))
        {
            return false;
        }
        _outerStyles.Push(style);
        style = inner;
        return true;
    }

    /// <summary>
    /// Cuts "&lt;/" and "&gt;" off: "&lt;/size&gt;" has 7 characters, of which the 4 from index 2
    /// are the name.
    /// </summary>
    private bool IsClosed(int index, string tag) =>
        _lastClosingTags[Array.FindIndex(s_closingTags, closingTag => closingTag.AsSpan(2, closingTag.Length - 3).SequenceEqual(tag))] > index;
}
