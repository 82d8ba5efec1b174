namespace EngineApi;

/// <summary>A character to be drawn, with the style that holds at its place.</summary>
/// <param name="source">Its place in the text, tags included.</param>
/// <param name="size">0 for the size of the whole text.</param>
/// <param name="width">For size 1.</param>
internal readonly record struct Letter(int source, int codepoint, float size, float width, FontStyle style, Color32 color)
{
    public bool isSpace => codepoint is ' ' or '\t';

    public bool isLineEnd => codepoint == '\n';

    public float SizeIn(float textSize) => size > 0 ? size : textSize;

    public float WidthIn(float textSize) => width * SizeIn(textSize);
}
