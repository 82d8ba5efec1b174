/*
 * Picks the range of a text, from start up to but not including end, that fits into a label and
 * reaches the caret. Follow lays out the whole text and then scrolls by lines or by characters.
 * The last position is kept between calls, as start for a single line and as _firstLine for
 * several, so the window stays put until the caret leaves it or room is left over.
 */
namespace EngineApi.UI;

/// <summary>The part of a longer text that a field shows, so that its caret can always be seen.</summary>
internal sealed class TextWindow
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
        // The layout must cover the whole text at its normal size, or positions outside the label
        // couldn't be measured.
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
        float At(int place) => _layout.characters[place].cursorPos.x;

        start = Math.Min(start, Math.Min(caret, text.Length));
        // With characters 10 wide, room for 100 and the caret at 15, start goes from 0 to 5.
        while (start < caret && At(caret) - At(start) > room)
        {
            start++;
        }
        // No empty room at the right while there is text at the left.
        while (start > 0 && At(text.Length) - At(start - 1) <= room)
        {
            start--;
        }
        start = text.CharacterEdge(start);
        end = start;
        while (end < text.Length && At(end + 1) - At(start) <= room)
        {
            end++;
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
        // Stops at the caret's line, which is shown even if it alone is higher than the room.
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
