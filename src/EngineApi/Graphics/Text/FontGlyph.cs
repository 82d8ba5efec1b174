namespace EngineApi;

/// <summary>A glyph of a font, as it is placed beside its neighbors, for size 1.</summary>
/// <param name="face">Null if nothing is drawn.</param>
/// <param name="advance">The advance width.</param>
/// <param name="shift">The offset from the pen.</param>
internal sealed record FontGlyph(FontFace? face, int glyphIndex, float advance, Vector2 shift)
{
    public static readonly FontGlyph empty = new(null, 0, 0, Vector2.zero);

    /// <summary>See <see cref="Font.GetGlyph"/>.</summary>
    /// <param name="subpixelOffset">How far the pen is beyond a whole pixel, in quarters.</param>
    public Glyph Rasterize(float pixelSize, FontStyle style, float outline = 0, int subpixelOffset = 0) =>
        face is null ? default : GlyphAtlas.Get(face, glyphIndex, pixelSize, style, outline, subpixelOffset);
}
