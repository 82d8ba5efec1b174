using System.Text;

namespace Server;

/// <summary>Makes texts of players fit to be shown to others.</summary>
/// <param name="words">What nobody gets to read, one a line. It is asked again and again, so that a new word counts at once.</param>
internal sealed class PlayerTexts(Func<string> words, TimeProvider clock)
{
    public const int LongestName = PlainText.Longest;
    public const int LongestDescription = 200;

    /// <summary>Stands before each word.</summary>
    private const char Gap = '\n';
    private const char Mask = '*';

    /// <summary>It may lie on a disk, and rooms look through texts all the time.</summary>
    private static readonly TimeSpan s_timeToTrust = TimeSpan.FromSeconds(1);

    /// <summary>The last list. On any thread.</summary>
    private volatile Known? _known;

    private sealed record Known(string List, TrieFilter Filter, long Since);

    /// <summary>Where no word is listed.</summary>
    public static PlayerTexts Any { get; } = new(static () => "", TimeProvider.System);

    /// <summary>Fit to be shown, no longer than it may be, with listed words masked.</summary>
    public string Clean(string? text, int longest) => WithMasks(PlainText.Clean(text, longest));

    /// <summary>The text with stars in place of listed words.</summary>
    public string WithMasks(string text)
    {
        var folded = Fold(text);
        var masked = FindFilter().Replace(folded, Mask)!;
        if (masked == folded)
        {
            return text;
        }
        var shown = text.ToCharArray();
        for (int i = 0, at = 0; i < shown.Length; i++, at++)
        {
            at += BeginsWord(text, i) ? 1 : 0;
            shown[i] = masked[at] == Mask ? Mask : shown[i];
        }
        return new string(shown);
    }

    /// <summary>The same for all ways to write something: with capitals, or in the wide letters that Chinese keyboards have.</summary>
    private static string Fold(string text)
    {
        var folded = new StringBuilder();
        for (var i = 0; i < text.Length; i++)
        {
            if (BeginsWord(text, i))
            {
                folded.Append(Gap);
            }
            folded.Append(char.ToLowerInvariant(text[i] is >= '！' and <= '～' ? (char)(text[i] - '！' + '!') : text[i]));
        }
        return folded.ToString();
    }

    /// <summary>
    /// Where letters have capitals, only the beginnings of words are looked at: a listed "ass" masks "asses", but no "class". Chinese has no such gaps.
    /// </summary>
    private static bool BeginsWord(string text, int at) =>
        IsCased(text[at]) && (at == 0 || !IsCased(text[at - 1]) || char.IsUpper(text[at]) && char.IsLower(text[at - 1]));

    private static bool IsCased(char letter) => char.IsUpper(letter) || char.IsLower(letter);

    private TrieFilter FindFilter()
    {
        if (_known is { } known && clock.GetElapsedTime(known.Since) < s_timeToTrust)
        {
            return known.Filter;
        }
        var list = words();
        var filter = _known is { } last && last.List == list ? last.Filter : Read(list);
        _known = new(list, filter, clock.GetTimestamp());
        return filter;
    }

    private static TrieFilter Read(string list)
    {
        var filter = new TrieFilter();
        foreach (var word in list.AsSpan().EnumerateLines())
        {
            filter.AddKey(Fold(word.Trim().ToString()));
        }
        return filter;
    }
}
