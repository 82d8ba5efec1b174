namespace Server;

/// <summary>Filters players' texts before others see them.</summary>
/// <param name="words">The words to be masked, one a line. Called repeatedly, so that new words take effect without a restart.</param>
internal sealed class TextFilter(Func<string> words, TimeProvider clock)
{
    public const int MaxNameLength = PlainText.MaxLength;
    public const int MaxDescriptionLength = 200;

    private const char Mask = '*';

    /// <summary>Words this short are part of many harmless ones, so they are only masked where a word begins: "ass" in "asses", but not in "class".</summary>
    private const int ShortWordLength = 3;

    /// <summary>The list may be a file, and rooms filter texts all the time.</summary>
    private static readonly TimeSpan s_cacheLifetime = TimeSpan.FromSeconds(1);

    /// <summary>Volatile, since any thread may replace it.</summary>
    private volatile CachedFilter? _cachedFilter;

    private sealed record CachedFilter(string List, TrieFilter Filter, long Since);

    /// <summary>A filter without listed words.</summary>
    public static TextFilter WithoutWordList { get; } = new(static () => "", TimeProvider.System);

    /// <summary>Removes control characters, shortens the text, and masks listed words.</summary>
    public string Clean(string? text, int maxLength) => MaskWords(PlainText.Clean(text, maxLength));

    /// <summary>A player's name, which is never empty.</summary>
    public string CleanName(string? requestedName) => Clean(requestedName, MaxNameLength) is { Length: > 0 } name ? name : "Player";

    /// <summary>Replaces listed words by stars, in all spellings that <see cref="Normalize"/> makes equal.</summary>
    public string MaskWords(string text)
    {
        var filter = GetFilter();
        var normalized = Normalize(text);
        char[]? masked = null;
        for (var i = 0; i < text.Length;)
        {
            var end = FindWordEnd(filter, normalized, i, IsWordStart(text, i) ? 0 : ShortWordLength);
            if (end > i)
            {
                masked ??= text.ToCharArray();
                masked.AsSpan(i..end).Fill(Mask);
            }
            i = Math.Max(end, i + 1);
        }
        return masked is null ? text : new string(masked);
    }

    /// <summary>The end of the longest listed word that begins at the start and is longer than the ignored length; the start if there is none.</summary>
    private static int FindWordEnd(TrieNode node, string normalized, int start, int ignoredLength)
    {
        var end = start;
        for (var i = start; i < normalized.Length && node.TryGetValue(normalized[i], out var next); i++)
        {
            node = next;
            if (node.m_end && i + 1 - start > ignoredLength)
            {
                end = i + 1;
            }
        }
        return end;
    }

    /// <summary>Makes spellings equal that differ only in capitals, in full-width letters as on Chinese keyboards, or in traditional characters.</summary>
    private static string Normalize(string text) => string.Create(text.Length, text, static (normalized, text) =>
    {
        for (var i = 0; i < normalized.Length; i++)
        {
            normalized[i] = CharConver.GetSimp(char.ToLowerInvariant(text[i] is >= '！' and <= '～' ? (char)(text[i] - '！' + '!') : text[i]));
        }
    });

    /// <summary>Always true for writing systems without capitals: Chinese has no spaces between words.</summary>
    private static bool IsWordStart(string text, int at) =>
        !IsCased(text[at]) || at == 0 || !IsCased(text[at - 1]) || char.IsUpper(text[at]) && char.IsLower(text[at - 1]);

    private static bool IsCased(char character) => char.IsUpper(character) || char.IsLower(character);

    private TrieFilter GetFilter()
    {
        if (_cachedFilter is { } cachedFilter && clock.GetElapsedTime(cachedFilter.Since) < s_cacheLifetime)
        {
            return cachedFilter.Filter;
        }
        var list = words();
        var filter = _cachedFilter is { } last && last.List == list ? last.Filter : ParseList(list);
        _cachedFilter = new(list, filter, clock.GetTimestamp());
        return filter;
    }

    private static TrieFilter ParseList(string list)
    {
        var filter = new TrieFilter();
        foreach (var word in list.AsSpan().EnumerateLines())
        {
            filter.AddKey(Normalize(word.Trim().ToString()));
        }
        return filter;
    }
}
