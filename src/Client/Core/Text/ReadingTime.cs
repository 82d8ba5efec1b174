using System.Globalization;
using System.Text;

namespace Client.Core;

/// <summary>How long a text has to stay on the screen for players who are busy playing.</summary>
public static class ReadingTime
{
    private const float SecondsPerWord = 0.5f;

    /// <summary>Includes the space after the word.</summary>
    private const float CharactersPerWord = 5;

    /// <summary>Characters that are a syllable or a word by themselves, in writing systems that mostly have no spaces.</summary>
    private const float CjkCharactersPerWord = 2;

    /// <summary>In seconds.</summary>
    public static float Of(string text)
    {
        var words = 0f;
        var characters = StringInfo.GetTextElementEnumerator(text);
        while (characters.MoveNext())
        {
            words += 1 / (Rune.TryGetRuneAt(text, characters.ElementIndex, out var rune) && IsCjk(rune.Value) ? CjkCharactersPerWord : CharactersPerWord);
        }
        return words * SecondsPerWord;
    }

    private static bool IsCjk(int rune) => rune is >= 0x3040 and < 0xA000 or >= 0xAC00 and < 0xD7B0 or >= 0xF900 and < 0xFB00 or >= 0x20000 and < 0x40000;
}
