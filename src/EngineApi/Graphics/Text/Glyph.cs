namespace EngineApi;

/// <summary>A rasterized glyph.</summary>
/// <param name="texture">The texture that contains it; null for a blank.</param>
/// <param name="uv">Its rectangle on the texture, 0 to 1.</param>
/// <param name="box">In pixels, relative to the pen on the baseline, y up.</param>
public readonly record struct Glyph(Texture? texture, Rect uv, Rect box);
