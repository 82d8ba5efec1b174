namespace EngineApi.UI;

/// <summary>Finds characters of a laid out text by their place, and the other way round.</summary>
internal static class TextPlaces
{
    /// <summary>The place within the text, or the next one: characters made of two units are never cut in two.</summary>
    public static int CharacterEdge(this string text, int place)
    {
        place = Math.Clamp(place, 0, text.Length);
        return place > 0 && place < text.Length && char.IsSurrogatePair(text[place - 1], text[place]) ? place + 1 : place;
    }

    public static int LineAt(this TextGenerator layout, float y)
    {
        var line = 0;
        while (line + 1 < layout.lineCount && y < layout.lines[line + 1].topY)
        {
            line++;
        }
        return line;
    }

    public static int LineOf(this TextGenerator layout, int character)
    {
        var line = 0;
        while (line + 1 < layout.lineCount && layout.lines[line + 1].startCharIdx <= character)
        {
            line++;
        }
        return line;
    }

    /// <summary>The last place in a line at which a caret still stands in it.</summary>
    public static int EndOf(this TextGenerator layout, int line) =>
        line + 1 < layout.lineCount ? layout.lines[line + 1].startCharIdx - 1 : layout.characterCount - 1;

    public static int PlaceInLine(this TextGenerator layout, int line, float x)
    {
        var nearest = layout.lines[line].startCharIdx;
        for (var i = nearest; i <= layout.EndOf(line); i++)
        {
            if (Math.Abs(layout.characters[i].cursorPos.x - x) < Math.Abs(layout.characters[nearest].cursorPos.x - x))
            {
                nearest = i;
            }
        }
        return nearest;
    }
}
