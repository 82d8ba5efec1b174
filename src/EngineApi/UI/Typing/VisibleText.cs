namespace EngineApi.UI;

/// <summary>The part of a longer text that a field shows, so that its caret can always be seen.</summary>
internal sealed class VisibleText
{
    private readonly TextGenerator _layout = new();
    private int _firstLine;

    public int start { get; private set; }

    public int end { get; private set; }

    public void Reset() => (start, _firstLine) = (0, 0);

    /// <summary>Moves the visible part to the caret, but no further than needed.</summary>
    public void Update(string text, int caret, Text label, bool multiLine)
    {
        var size = label.rectTransform.rectSize;
        var settings = label.GetGenerationSettings(size);
        settings.verticalOverflow = VerticalWrapMode.Overflow;
        settings.resizeTextForBestFit = false;
        _layout.Populate(text, settings);
        if (multiLine)
        {
            ScrollLines(text, caret, size.y);
        }
        else
        {
            ScrollCharacters(text, caret, size.x);
        }
    }

    private void ScrollCharacters(string text, int caret, float availableSize)
    {
        // Right-to-left parts may be anywhere in the line, but their widths still add up.
        float Width(int index) => Math.Abs(_layout.characters[index].charWidth);

        start = Math.Min(start, Math.Min(caret, text.Length));
        var widthBeforeCaret = 0f;
        for (var i = start; i < caret; i++)
        {
            widthBeforeCaret += Width(i);
        }
        while (start < caret && widthBeforeCaret > availableSize)
        {
            widthBeforeCaret -= Width(start++);
        }
        // No space is left empty at the end while text is hidden at the start.
        var totalWidth = widthBeforeCaret;
        for (var i = caret; i < text.Length; i++)
        {
            totalWidth += Width(i);
        }
        while (start > 0 && totalWidth + Width(start - 1) <= availableSize)
        {
            totalWidth += Width(--start);
        }
        start = text.GetCharacterBoundary(start);
        end = start;
        for (var shownWidth = 0f; end < text.Length && shownWidth + Width(end) <= availableSize; end++)
        {
            shownWidth += Width(end);
        }
        end = Math.Max(end, caret);
    }

    private void ScrollLines(string text, int caret, float availableSize)
    {
        var lines = _layout.lines;
        var line = lines.Count - 1;
        while (line > 0 && lines[line].startCharIdx > caret)
        {
            line--;
        }
        float Height(int first, int last) => lines[first].topY - lines[last].topY + lines[last].height;

        _firstLine = Math.Min(_firstLine, line);
        while (_firstLine < line && Height(_firstLine, line) > availableSize)
        {
            _firstLine++;
        }
        while (_firstLine > 0 && Height(_firstLine - 1, lines.Count - 1) <= availableSize)
        {
            _firstLine--;
        }
        var last = _firstLine;
        while (last + 1 < lines.Count && Height(_firstLine, last + 1) <= availableSize)
        {
            last++;
        }
        start = lines[_firstLine].startCharIdx;
        end = last + 1 < lines.Count ? lines[last + 1].startCharIdx : text.Length;
    }
}
