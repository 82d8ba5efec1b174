namespace EngineApi.UI;

/// <summary>The part of a longer text that a field shows, so that its caret can always be seen.</summary>
internal sealed class VisibleText
{
    private readonly TextGenerator _layout = new();
    private int _firstLine;

    public int start { get; private set; }

    public int end { get; private set; }

    public void Reset() => (start, _firstLine) = (0, 0);

    /// <summary>Moves the window as little as needed.</summary>
    public void Follow(string text, int caret, Text label, bool multiLine)
    {
        var size = label.rectTransform.rectSize;
        var settings = label.GetGenerationSettings(size);
        settings.verticalOverflow = VerticalWrapMode.Overflow;
        settings.resizeTextForBestFit = false;
        _layout.Populate(text, settings);
        if (multiLine)
        {
            FollowLines(text, caret, size.y);
        }
        else
        {
            FollowCharacters(text, caret, size.x);
        }
    }

    private void FollowCharacters(string text, int caret, float room)
    {
        // Right-to-left parts may be anywhere in the line, but their widths still add up.
        float Width(int place) => Math.Abs(_layout.characters[place].charWidth);

        start = Math.Min(start, Math.Min(caret, text.Length));
        var before = 0f;
        for (var i = start; i < caret; i++)
        {
            before += Width(i);
        }
        while (start < caret && before > room)
        {
            before -= Width(start++);
        }
        // No space is left empty at the end while text is hidden at the start.
        var all = before;
        for (var i = caret; i < text.Length; i++)
        {
            all += Width(i);
        }
        while (start > 0 && all + Width(start - 1) <= room)
        {
            all += Width(--start);
        }
        start = text.CharacterEdge(start);
        end = start;
        for (var shown = 0f; end < text.Length && shown + Width(end) <= room; end++)
        {
            shown += Width(end);
        }
        end = Math.Max(end, caret);
    }

    private void FollowLines(string text, int caret, float room)
    {
        var lines = _layout.lines;
        var line = lines.Count - 1;
        while (line > 0 && lines[line].startCharIdx > caret)
        {
            line--;
        }
        float Height(int first, int last) => lines[first].topY - lines[last].topY + lines[last].height;

        _firstLine = Math.Min(_firstLine, line);
        while (_firstLine < line && Height(_firstLine, line) > room)
        {
            _firstLine++;
        }
        while (_firstLine > 0 && Height(_firstLine - 1, lines.Count - 1) <= room)
        {
            _firstLine--;
        }
        var last = _firstLine;
        while (last + 1 < lines.Count && Height(_firstLine, last + 1) <= room)
        {
            last++;
        }
        start = lines[_firstLine].startCharIdx;
        end = last + 1 < lines.Count ? lines[last + 1].startCharIdx : text.Length;
    }
}
