namespace EngineApi;

/// <summary>A shape of a font, as it stands beside its neighbours. Sizes are for size 1.</summary>
/// <param name="face">Null for what isn't drawn.</param>
/// <param name="advance">How far the pen moves on.</param>
/// <param name="shift">From the pen to where it stands.</param>
internal sealed record Sign(FontFace? face, int shape, float advance, Vector2 shift)
{
    public static readonly Sign nothing = new(null, 0, 0, Vector2.zero);

    /// <summary>See <see cref="Font.GetGlyph"/>.</summary>
    /// <param name="beyond">How far beyond a whole pixel the pen stands, in quarters.</param>
    public Glyph Draw(float pixelSize, FontStyle style, float outline = 0, int beyond = 0) =>
        face is null ? default : GlyphAtlas.Get(face, shape, pixelSize, style, outline, beyond);
}
