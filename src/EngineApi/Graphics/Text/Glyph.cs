namespace EngineApi;

/// <summary>One drawn letter.</summary>
/// <param name="texture">The page that holds it; null for a blank.</param>
/// <param name="uv">Where it lies on the page, 0 to 1.</param>
/// <param name="box">In pixels, from the pen's place on the base line, y up.</param>
public readonly record struct Glyph(Texture? texture, Rect uv, Rect box);
