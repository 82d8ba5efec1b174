namespace EngineApi;

/// <summary>
/// A text whose structure is given by indentation. Lines that begin with # are comments, and so is the end of a line after " # ", unless the line
/// contains quotes.
/// </summary>
internal sealed class TextTree(string text, int line)
{
    private const int MaxDepth = 64;

    public string text { get; } = text;

    public int lineNumber { get; } = line;

    public List<TextTree> children { get; } = [];

    public static TextTree Parse(string source)
    {
        var root = new TextTree("", 0);
        var open = new Stack<(int Indent, TextTree Node)>();
        open.Push((-1, root));
        var number = 0;
        foreach (var raw in source.AsSpan().EnumerateLines())
        {
            number++;
            var content = raw.Trim();
            if (content.IsEmpty || content[0] == '#')
            {
                continue;
            }
            // The # of a color isn't followed by a space. In a line with quotes, it may be part of the text.
            var commentStart = content.IndexOf(" # ");
            if (commentStart >= 0 && !content.Contains('"'))
            {
                content = content[..commentStart].TrimEnd();
            }
            var indent = raw.Length - raw.TrimStart().Length;
            if (raw[..indent].Contains('\t'))
            {
                throw new TemplateException(number, "indent with spaces, not with tabs");
            }
            while (open.Peek().Indent >= indent)
            {
                open.Pop();
            }
            if (open.Count > MaxDepth)
            {
                throw new TemplateException(number, "nested too deeply");
            }
            var node = new TextTree(content.ToString(), number);
            open.Peek().Node.children.Add(node);
            open.Push((indent, node));
        }
        return root;
    }

    /// <summary>Splits "key: value"; the value may be empty when the lines below have it.</summary>
    public (string Key, string Value) SplitPair()
    {
        var colon = text.IndexOf(':');
        return colon > 0
            ? (text[..colon].TrimEnd(), text[(colon + 1)..].TrimStart())
            : throw new TemplateException(lineNumber, $"expected \"name: value\", not \"{text}\"");
    }
}
