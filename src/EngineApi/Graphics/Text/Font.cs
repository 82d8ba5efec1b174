using SkiaSharp;

namespace EngineApi;

/// <summary>
/// Letters of any size. Measuring works without a window. What one font file lacks (Chinese, say) comes from the others in the
/// content folder "fonts".
/// </summary>
public sealed class Font : Object
{
    private static List<FontFace>? s_fallbacks;
    private static Font? s_standard;

    private readonly FontFace _face;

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
                    : new Font(new FontFace(SKTypeface.Default)) { name = "Default" };
            }
            return s_standard;
        }
    }

    /// <summary>The texture that holds the letters of all fonts.</summary>
    public static Texture atlas => GlyphAtlas.texture;

    /// <summary>Goes up when the drawn letters were thrown away for lack of room: then ask for those you keep again.</summary>
    public static int atlasVersion => GlyphAtlas.version;

    /// <summary>A content file; when it is missing or broken there is a log line and another font.</summary>
    public static Font FromFile(string path)
    {
        if (Open(path) is { } face)
        {
            return new Font(face);
        }
        var other = ContentFiles.List("fonts", ".ttf").Where(file => file != path).Select(Open).FirstOrDefault(found => found is not null);
        return new Font(other ?? new FontFace(SKTypeface.Default));
    }

    public bool HasCharacter(int codepoint) => _face.Has(codepoint);

    /// <summary>How far the pen moves on after a character.</summary>
    public float Advance(int codepoint, float size) => FaceFor(codepoint).Advance(codepoint) * size;

    /// <summary>The width of a single line.</summary>
    public float Measure(ReadOnlySpan<char> text, float size)
    {
        var width = 0f;
        foreach (var rune in text.EnumerateRunes())
        {
            width += Advance(rune.Value, size);
        }
        return width;
    }

    /// <summary>From the base line up to the highest letters.</summary>
    public float Ascent(float size) => _face.Metrics.Ascent * size;

    /// <summary>From one base line to the next.</summary>
    public float LineHeight(float size) => (_face.Metrics.Ascent + _face.Metrics.Descent + _face.Metrics.Leading) * size;

    /// <summary>
    /// The letter as it is to be drawn at that size in screen pixels. Every new size is drawn anew, so while a text grows, stretch one
    /// size. With an outline you get the letter's fatter shadow, to be drawn below the letter itself.
    /// </summary>
    public Glyph GetGlyph(int codepoint, float pixelSize, FontStyle style = FontStyle.Normal, float outline = 0) =>
        GlyphAtlas.Get(FaceFor(codepoint), codepoint, pixelSize, style, outline);

    internal static void ClearCache()
    {
        s_fallbacks = null;
        s_standard = null;
        GlyphAtlas.Clear();
    }

    private FontFace FaceFor(int codepoint)
    {
        if (_face.Has(codepoint))
        {
            return _face;
        }
        s_fallbacks ??= [.. ContentFiles.List("fonts", ".ttf").Select(path => Assets.Load<Font>(path)!._face)];
        foreach (var face in s_fallbacks)
        {
            if (face.Has(codepoint))
            {
                return face;
            }
        }
        return _face;
    }

    private static FontFace? Open(string path)
    {
        if (ContentFiles.ReadBytes(path) is not { } file)
        {
            return null;
        }
        using var data = SKData.CreateCopy(file);
        if (SKTypeface.FromData(data) is { } typeface)
        {
            return new FontFace(typeface);
        }
        Debug.LogError($"{path}: this is no font that can be read.");
        return null;
    }
}
