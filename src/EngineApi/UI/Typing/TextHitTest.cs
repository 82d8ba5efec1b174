using System.Globalization;

namespace EngineApi.UI;

/// <summary>Finds characters of a laid out text by their position, and the reverse.</summary>
internal static class TextHitTest
{
    /// <summary>Characters that join the letters before and after them into one, mostly in Indic scripts.</summary>
    private const string Joiners = "\u094D\u09CD\u0ACD\u0B4D\u0C4D\u0CCD\u0D4D\u1039\u17D2\u1B44\uA9C0\u200D";

    /// <summary>The index itself, or the end of the character that it is within: combined characters are never split.</summary>
    public static int GetCharacterBoundary(this string text, int index) => text.GetCharacterBoundariesAround(index).After;

    /// <summary>The nearest boundaries of characters: one before the index (0 at the beginning), and one at or after it.</summary>
    public static (int Before, int After) GetCharacterBoundariesAround(this string text, int index)
    {
        var (before, after) = (0, 0);
        while (after < Math.Min(index, text.Length))
        {
            (before, after) = (after, text.GetNextCharacterBoundary(after));
        }
        return (before, after);
    }

    public static int GetNextCharacterBoundary(this string text, int index)
    {
        do
        {
            index += StringInfo.GetNextTextElementLength(text, index);
        }
        while (index < text.Length && Joiners.Contains(text[index - 1]) && char.IsLetter(text[index]));
        return index;
    }

    public static int GetLineAt(this TextGenerator layout, float y)
    {
        var line = 0;
        while (line + 1 < layout.lineCount && y < layout.lines[line + 1].topY)
        {
            line++;
        }
        return line;
    }

    public static int GetLineOf(this TextGenerator layout, int character)
    {
        var line = 0;
        while (line + 1 < layout.lineCount && layout.lines[line + 1].startCharIdx <= character)
        {
            line++;
        }
        return line;
    }

    /// <summary>The last index in a line at which the caret is still shown in that line.</summary>
    public static int GetLineEnd(this TextGenerator layout, int line) =>
        line + 1 < layout.lineCount ? layout.lines[line + 1].startCharIdx - 1 : layout.characterCount - 1;

    public static int GetIndexInLine(this TextGenerator layout, int line, float x)
    {
        var nearest = layout.lines[line].startCharIdx;
        for (var i = nearest; i <= layout.GetLineEnd(line); i++)
        {
            if (Math.Abs(layout.characters[i].cursorPos.x - x) < Math.Abs(layout.characters[nearest].cursorPos.x - x))
            {
                nearest = i;
            }
        }
        return nearest;
    }
}
