using System.Globalization;
using System.Text;

namespace Client.Core;

/// <summary>How long a text has to be on the screen for people who also do something else.</summary>
public static class ReadingTime
{
    private const float Word = 0.5f;

    /// <summary>With the space behind it.</summary>
    private const float LettersOfAWord = 5;

    /// <summary>Characters that are a syllable or a word by themselves, in writing systems that mostly have no spaces.</summary>
    private const float SignsOfAWord = 2;

    /// <summary>In seconds.</summary>
    public static float Of(string text)
    {
        var words = 0f;
        var letters = StringInfo.GetTextElementEnumerator(text);
        while (letters.MoveNext())
        {
            words += 1 / (Rune.TryGetRuneAt(text, letters.ElementIndex, out var sign) && IsWhole(sign.Value) ? SignsOfAWord : LettersOfAWord);
        }
        return words * Word;
    }

    private static bool IsWhole(int sign) => sign is >= 0x3040 and < 0xA000 or >= 0xAC00 and < 0xD7B0 or >= 0xF900 and < 0xFB00 or >= 0x20000 and < 0x40000;
}
