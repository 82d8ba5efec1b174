using System.Text;

namespace Server;

/// <summary>Makes texts of players fit to be shown to others.</summary>
internal sealed class PlayerTexts
{
    public const int LongestName = 24;
    public const int LongestDescription = 200;

    private readonly TrieFilter _words = new();

    /// <param name="words">One word a line.</param>
    public PlayerTexts(string words)
    {
        foreach (var word in words.AsSpan().EnumerateLines())
        {
            _words.AddKey(word.Trim().ToString());
        }
    }

    /// <summary>Without control characters and half letters, no longer than it may be, with listed words masked.</summary>
    public string Clean(string? text, int longest)
    {
        var clean = new StringBuilder();
        foreach (var rune in (text ?? "").EnumerateRunes())
        {
            if (clean.Length + rune.Utf16SequenceLength > longest)
            {
                break;
            }
            if (!Rune.IsControl(rune) && rune != Rune.ReplacementChar)
            {
                clean.Append(rune.ToString());
            }
        }
        return Mask(clean.ToString().Trim());
    }

    public string Mask(string text) => _words.Replace(text, '*')!;
}
