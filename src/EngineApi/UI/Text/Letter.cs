namespace EngineApi;

/// <summary>A sign to be drawn, with the style that holds at its place. What several characters make together has one or more.</summary>
/// <param name="source">Its place in the text, tags included; that of the first character for all that they make together.</param>
/// <param name="size">0 for the size of the whole text.</param>
/// <param name="startsWord">Where nothing else parts it from the word before.</param>
internal readonly record struct Letter(int source, int codepoint, Sign sign, float size, FontStyle style, Color32 color, bool startsWord = false)
{
    /// <summary>One of them has no width: scripts without spaces part words with it.</summary>
    public bool isSpace => codepoint is ' ' or '\t' or '\u200B';

    public bool isLineEnd => codepoint == '\n';

    public float SizeIn(float textSize) => size > 0 ? size : textSize;

    public float WidthIn(float textSize) => sign.advance * SizeIn(textSize);
}
