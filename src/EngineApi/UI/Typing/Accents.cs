using System.Globalization;

namespace EngineApi.UI;

/// <summary>Combines letters with accents that keyboards and programs give as separate characters, which fonts can't place well.</summary>
internal static class Accents
{
    private static readonly Lazy<Dictionary<(char Letter, char Accent), char>> s_joined = new(Read);

    /// <summary>The letter with its accent, or null if there is no such character.</summary>
    public static char? Join(char letter, char accent)
    {
        if (char.GetUnicodeCategory(accent) is not (UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark))
        {
            return null;
        }
        var all = s_joined.Value;
        if (all.TryGetValue((letter, accent), out var joined))
        {
            return joined;
        }
        // A letter with two accents: the table may have them in the other order.
        foreach (var ((plain, first), known) in all)
        {
            if (known == letter && all.TryGetValue((plain, accent), out var other) && all.TryGetValue((other, first), out joined))
            {
                return joined;
            }
        }
        return null;
    }

    private static Dictionary<(char Letter, char Accent), char> Read()
    {
        var all = new Dictionary<(char, char), char>();
        using var stream = new StreamReader(typeof(Accents).Assembly.GetManifestResourceStream("Accents.txt")!);
        while (stream.ReadLine() is { } line)
        {
            for (var i = 1; i < line.Length; i += 2)
            {
                all.Add((line[i], line[0]), line[i + 1]);
            }
        }
        return all;
    }
}
