namespace Wire;

/// <summary>Finds listed words in a text. Traditional and simplified Chinese characters count as the same.</summary>
public sealed class TrieFilter : TrieNode, IWordFilter
{
    public void AddKey(string? key)
    {
        if (string.IsNullOrEmpty(key))
        {
            return;
        }
        TrieNode node = this;
        foreach (var c in key)
        {
            node = node.Add(CharConver.GetSimp(c));
        }
        node.m_end = true;
    }

    /// <summary>Unlike the other methods, this doesn't convert the text: it misses words in traditional characters.</summary>
    public bool HasBadWord(string text)
    {
        for (var i = 0; i < text.Length; i++)
        {
            TrieNode? node = this;
            for (var j = i; j < text.Length && node.TryGetValue(text[j], out node); j++)
            {
                if (node.m_end)
                {
                    return true;
                }
            }
        }
        return false;
    }

    public string FindOne(string text)
    {
        for (var i = 0; i < text.Length; i++)
        {
            TrieNode node = this;
            var end = i;
            if (NextWord(text, ref end, ref node))
            {
                return text[i..end];
            }
        }
        return "";
    }

    public List<string> FindAll(string text)
    {
        var found = new List<string>();
        for (var i = 0; i < text.Length; i++)
        {
            TrieNode node = this;
            for (var end = i; NextWord(text, ref end, ref node);)
            {
                found.Add(text[i..end]);
            }
        }
        return found;
    }

    public string? Replace(string? text, char mask)
    {
        if (text == null)
        {
            return null;
        }

        char[]? masked = null;
        for (var i = 0; i < text.Length;)
        {
            // The longest word that begins here; the search continues behind it.
            TrieNode node = this;
            var wordEnd = i;
            for (var end = i; NextWord(text, ref end, ref node);)
            {
                wordEnd = end;
            }

            if (wordEnd == i)
            {
                i++;
                continue;
            }
            masked ??= text.ToCharArray();
            masked.AsSpan(i..wordEnd).Fill(mask);
            i = wordEnd;
        }
        return masked == null ? text : new string(masked);
    }

    /// <summary>Follows the text from the node to the next end of a listed word.</summary>
    private static bool NextWord(string text, ref int end, ref TrieNode node)
    {
        while (end < text.Length && node.TryGetValue(CharConver.GetSimp(text[end]), out var next))
        {
            node = next;
            end++;
            if (node.m_end)
            {
                return true;
            }
        }
        return false;
    }
}
