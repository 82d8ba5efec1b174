namespace EngineApi;

/// <summary>
/// The cache of rasterized glyphs, of all fonts and sizes. They share one texture, so that texts can share draw calls; a second one is only
/// used until the next frame.
/// </summary>
internal static class GlyphAtlas
{
    private const int MaxKeptPages = 1;

    private static readonly Dictionary<Key, Glyph> s_glyphs = [];
    private static readonly List<GlyphPage> s_pages = [];

    /// <summary>The size, the outline and the offset are in quarter pixels.</summary>
    private readonly record struct Key(int Face, int GlyphIndex, int Size, FontStyle Style, int Outline, int SubpixelOffset);

    public static Texture texture
    {
        get
        {
            if (s_pages.Count == 0)
            {
                s_pages.Add(new GlyphPage());
            }
            return s_pages[0];
        }
    }

    public static int version { get; private set; }

    public static Glyph Get(FontFace face, int glyphIndex, float size, FontStyle style, float outline, int subpixelOffset)
    {
        // Smaller differences than a quarter of a pixel aren't visible.
        var (sizeKey, outlineKey) = (Math.Clamp((int)MathF.Round(size * 4), 4, 4 * 400), (int)MathF.Round(Math.Clamp(outline, 0, 50) * 4));
        var key = new Key(face.Id, glyphIndex, sizeKey, style, outlineKey, subpixelOffset);
        if (!s_glyphs.TryGetValue(key, out var glyph))
        {
            glyph = Draw(face, key);
            s_glyphs.Add(key, glyph);
        }
        return glyph;
    }

    private static Glyph Draw(FontFace face, Key key)
    {
        var drawn = face.Rasterize(key.GlyphIndex, key.Size / 4f, key.Style, key.Outline / 4f, key.SubpixelOffset / 4f);
        if (drawn.Width == 0)
        {
            return default;
        }
        var box = new Rect(drawn.Left, drawn.Bottom, drawn.Width, drawn.Height);
        if (s_pages.Count == 0 || !s_pages[^1].TryAdd(drawn.Coverage, drawn.Width, drawn.Height, out var uv))
        {
            s_pages.Add(new GlyphPage());
            if (!s_pages[^1].TryAdd(drawn.Coverage, drawn.Width, drawn.Height, out uv))
            {
                return default;
            }
        }
        return new Glyph(s_pages[^1], uv, box);
    }

    /// <summary>Empties the cache if it has outgrown one texture. Called between two frames, so that no frame loses glyphs while it is drawn.</summary>
    public static void FreeSpace()
    {
        if (s_pages.Count > MaxKeptPages)
        {
            Clear();
        }
    }

    /// <summary>Makes texts request their glyphs again: more characters have become available.</summary>
    public static void Invalidate() => version++;

    /// <summary>Empties the cache. Texts have to request their glyphs again.</summary>
    public static void Clear()
    {
        foreach (var page in s_pages)
        {
            Object.DestroyImmediate(page);
        }
        s_pages.Clear();
        s_glyphs.Clear();
        version++;
    }
}
