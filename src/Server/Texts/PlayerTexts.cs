namespace Server;

/// <summary>Makes texts of players fit to be shown to others.</summary>
internal sealed class PlayerTexts
{
    public const int LongestName = PlainText.Longest;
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

    /// <summary>Fit to be shown, no longer than it may be, with listed words masked.</summary>
    public string Clean(string? text, int longest) => Mask(PlainText.Clean(text, longest));

    public string Mask(string text) => _words.Replace(text, '*')!;
}
