using System.Globalization;

namespace EngineApi.UI;

/// <summary>Combines letters with accents that keyboards and programs send as separate characters, which fonts can't place well.</summary>
internal static class Accents
{
    private static readonly Lazy<Dictionary<(char Letter, char Accent), char>> s_combined = new(ReadTable);

    /// <summary>The letter with its accent, or null if there is no such character.</summary>
    public static char? Combine(char letter, char accent)
    {
        if (char.GetUnicodeCategory(accent) is not (UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark))
        {
            return null;
        }
        var table = s_combined.Value;
        if (table.TryGetValue((letter, accent), out var combined))
        {
            return combined;
        }
        // A letter with two accents: the table may have them in the other order.
        foreach (var ((baseLetter, firstAccent), accented) in table)
        {
            if (accented == letter && table.TryGetValue((baseLetter, accent), out var other) && table.TryGetValue((other, firstAccent), out combined))
            {
                return combined;
            }
        }
        return null;
    }

    private static Dictionary<(char Letter, char Accent), char> ReadTable()
    {
        var table = new Dictionary<(char, char), char>();
        using var stream = new StreamReader(typeof(Accents).Assembly.GetManifestResourceStream("Accents.txt")!);
        while (stream.ReadLine() is { } line)
        {
            for (var i = 1; i < line.Length; i += 2)
            {
                table.Add((line[i], line[0]), line[i + 1]);
            }
        }
        return table;
    }
}
