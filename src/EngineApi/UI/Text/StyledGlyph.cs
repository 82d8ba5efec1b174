namespace EngineApi;

/// <summary>A glyph to draw, with its style: one for each character, or what <see cref="TextShaper"/> puts in place of characters that combine.</summary>
/// <param name="sourceIndex">The index in the text, tags included; for combined characters that of the first.</param>
/// <param name="size">0 for the font size of the whole text.</param>
/// <param name="startsThaiWord">Set at the beginning of Thai words, which have no spaces between them: a line may break there.</param>
internal readonly record struct StyledGlyph(
    int sourceIndex, int codepoint, FontGlyph fontGlyph, float size, FontStyle style, Color32 color, bool startsThaiWord = false)
{
    /// <summary>Includes the zero-width space, which separates words in scripts without spaces.</summary>
    public bool isSpace => codepoint is ' ' or '\t' or '\u200B';

    public bool isLineEnd => codepoint == '\n';

    public float GetSize(float textSize) => size > 0 ? size : textSize;

    public float GetWidth(float textSize) => fontGlyph.advance * GetSize(textSize);
}
