namespace Wire;

/// <summary>A node in the tree of words: one child for each character that may follow.</summary>
public class TrieNode
{
    private readonly Dictionary<char, TrieNode> _children = [];

    /// <summary>A word ends here.</summary>
    public bool m_end;

    /// <summary>The child for the character, made when missing.</summary>
    public TrieNode Add(char c)
    {
        if (!_children.TryGetValue(c, out var node))
        {
            _children.Add(c, node = new TrieNode());
        }
        return node;
    }

    public bool TryGetValue(char c, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out TrieNode? node) =>
        _children.TryGetValue(c, out node);
}
