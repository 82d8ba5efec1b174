namespace Client.Script;

/// <summary>Reads the list of the game's types for scripts.</summary>
internal static class BoundTypes
{
    private static readonly Lazy<ILookup<string, Type>> s_byName = new(static () =>
        typeof(BoundTypes).Assembly.GetTypes().Where(static type => type is { IsPublic: true }).ToLookup(static type => type.Name));

    /// <summary>Names and their members; null stands for all members.</summary>
    public static IEnumerable<(string Name, string? Members)> Read(string text)
    {
        // A line that begins with blanks goes on with the one before.
        foreach (var row in text.Replace("\n  ", " ").Split('\n').Where(static row => row.Contains(':') && row[0] != '#'))
        {
            var colon = row.IndexOf(':');
            var members = row[(colon + 1)..].Trim();
            yield return (row[..colon], members == "*" ? null : members);
        }
    }

    /// <summary>The type that a script's name means; null while the game has none.</summary>
    public static Type? Find(string name)
    {
        name = name[(name.LastIndexOf('.') + 1)..];
        if (s_byName.Value[name].FirstOrDefault() is { } type)
        {
            return type;
        }
        var generic = name.IndexOf('_');
        return generic > 0
            && s_byName.Value[name[..generic] + "`1"].FirstOrDefault() is { } open
            && s_byName.Value[name[(name.LastIndexOf('_') + 1)..]].FirstOrDefault() is { } of
            ? open.MakeGenericType(of)
            : null;
    }
}
