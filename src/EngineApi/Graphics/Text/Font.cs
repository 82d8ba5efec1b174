using System.Globalization;
using System.Text;
using SkiaSharp;

namespace EngineApi;

/// <summary>
/// A font in any size. Measuring works without a window. Characters that its file lacks (Chinese ones, say) come from the other files in the
/// content folder "fonts", or from the fonts of the system. Only the parts of a file whose characters are used are loaded into memory.
/// </summary>
public sealed class Font : Object
{
    /// <summary>Shown in place of a character that no font has.</summary>
    private const int ReplacementCharacter = '☺';

    /// <summary>More than a usual session needs; other players' texts could fill the memory otherwise.</summary>
    private const int MaxCachedGlyphs = 20_000;

    private static Font? s_standard;

    private readonly FontFace _face;

    /// <summary>The glyphs of single characters; null for one that no font has.</summary>
    private readonly Dictionary<int, FontGlyph?> _glyphs = [];

    /// <summary>The fallback fonts. They stay loaded as long as this one, since letters only join within the same font object.</summary>
    private Font[]? _fallbackFonts;

    private FontGlyph[]? _monospacedDigits;

    private Font(FontFace face) => _face = face;

    /// <summary>The first font in the content folder "fonts".</summary>
    public static Font standard
    {
        get
        {
            if (s_standard == null)
            {
                s_standard = ContentFiles.List("fonts", ".ttf") is [var first, ..]
                    ? Assets.Load<Font>(first)!
                    : new Font(new FontFace(SKTypeface.Default, null)) { name = "Default" };
            }
            return s_standard;
        }
    }

    /// <summary>The texture with the glyphs of all fonts.</summary>
    public static Texture atlas => GlyphAtlas.texture;

    /// <summary>Increases when glyphs look different, or were dropped for lack of space: then request the glyphs again that you have kept.</summary>
    public static int atlasVersion => GlyphAtlas.version;

    /// <summary>Loads a content file; if it is missing or broken, that is logged, and another font is used.</summary>
    public static Font FromFile(string path)
    {
        if (LoadFace(path) is { } face)
        {
            return new Font(face);
        }
        var fallback = ContentFiles.List("fonts", ".ttf").Where(file => file != path).Select(LoadFace).FirstOrDefault(found => found is not null);
        return new Font(fallback ?? new FontFace(SKTypeface.Default, null));
    }

    /// <summary>Whether this font or a fallback font has the character. May wait until the system's fonts are listed.</summary>
    public bool HasCharacter(int codepoint)
    {
        if (FindGlyph(codepoint) is null)
        {
            SystemFonts.UseInstalledFonts(mustWait: true);
        }
        return FindGlyph(codepoint) is not null;
    }

    /// <summary>The advance width of a character.</summary>
    public float Advance(int codepoint, float size) => GetFontGlyph(codepoint).advance * size;

    /// <summary>The width of a single line.</summary>
    public float Measure(ReadOnlySpan<char> text, float size)
    {
        if (TextShaper.IsNeeded(text))
        {
            var glyphs = new List<StyledGlyph>();
            new RichTextParser().Parse(text.ToString(), new TextGenerationSettings { font = this }, glyphs);
            return glyphs.Sum(glyph => glyph.GetWidth(size));
        }
        var width = 0f;
        foreach (var rune in text.EnumerateRunes())
        {
            width += Advance(rune.Value, size);
        }
        return width;
    }

    /// <summary>From the baseline up to the highest letters.</summary>
    public float Ascent(float size) => _face.Metrics.Ascent * size;

    /// <summary>From one baseline to the next.</summary>
    public float LineHeight(float size) => (_face.Metrics.Ascent + _face.Metrics.Descent + _face.Metrics.Leading) * size;

    /// <summary>
    /// The glyph rasterized for that size in screen pixels. Every new size is rasterized again, so to animate a text's size, scale glyphs of a single
    /// size. With an outline you get a bolder glyph, to be drawn below the plain one.
    /// </summary>
    public Glyph GetGlyph(int codepoint, float pixelSize, FontStyle style = FontStyle.Normal, float outline = 0) =>
        GetFontGlyph(codepoint).Rasterize(pixelSize, style, outline);

    /// <summary>The glyph of a single character.</summary>
    internal FontGlyph GetFontGlyph(int codepoint) => FindGlyph(codepoint) ?? FindGlyph(ReplacementCharacter) ?? FontGlyph.empty;

    /// <summary>A digit, centered in the width of the widest one.</summary>
    internal FontGlyph GetMonospacedDigit(int codepoint) => (_monospacedDigits ??= CreateMonospacedDigits())[codepoint - '0'];

    internal static void ClearCache()
    {
        s_standard = null;
        GlyphAtlas.Clear();
    }

    /// <summary>
    /// Characters that only modify or join their neighbors: joiners and skin colors in emoji, marks for the text direction.
    /// </summary>
    private static bool IsInvisible(int codepoint) =>
        codepoint is >= 0xFE00 and <= 0xFE0F or >= 0x1F3FB and <= 0x1F3FF or >= 0xE0100 and <= 0xE01EF or 0x034F
        || codepoint > '~' && Rune.IsValid(codepoint) && Rune.GetUnicodeCategory(new Rune(codepoint)) == UnicodeCategory.Format;

    private FontGlyph[] CreateMonospacedDigits()
    {
        var digits = Enumerable.Range('0', 10).Select(GetFontGlyph).ToArray();
        var width = digits.Max(static digit => digit.advance);
        return [.. digits.Select(digit => digit with { advance = width, shift = new Vector2((width - digit.advance) / 2, 0) })];
    }

    private FontGlyph? FindGlyph(int codepoint)
    {
        if (!_glyphs.TryGetValue(codepoint, out var glyph))
        {
            if (_glyphs.Count == MaxCachedGlyphs)
            {
                _glyphs.Clear();
            }
            glyph = IsInvisible(codepoint) ? FontGlyph.empty : FindFace(codepoint)?.GetFontGlyph(codepoint);
            if (glyph is not null || !SystemFonts.isLoading)
            {
                _glyphs[codepoint] = glyph;
            }
        }
        return glyph;
    }

    private FontFace? FindFace(int codepoint)
    {
        if (_face.HasCharacter(codepoint))
        {
            return _face;
        }
        _fallbackFonts ??= [.. ContentFiles.List("fonts", ".ttf").Select(static path => Assets.Load<Font>(path)!)];
        return _fallbackFonts.FirstOrDefault(font => font._face.HasCharacter(codepoint))?._face ?? SystemFonts.Find(codepoint);
    }

    private static FontFace? LoadFace(string path)
    {
        // Mapped into memory, not read as a whole: of thousands of Chinese characters a player's name needs only a few.
        var file = ContentFiles.Find(path);
        using var data = file is null ? null : SKData.Create(file);
        if (data is not null && SKTypeface.FromData(data) is { } typeface)
        {
            return new FontFace(typeface, file);
        }
        Debug.LogError($"{path}: missing or unreadable font file.");
        return null;
    }
}
