namespace Wire;

/// <summary>Converts traditional Chinese characters to simplified ones.</summary>
public static class CharConver
{
    /// <summary>The simplified form of each UTF-16 unit, 0 where there is none.</summary>
    private static readonly char[] TradToSimp = Load();

    /// <summary>The simplified form, or the character itself.</summary>
    public static char GetSimp(char c) => TradToSimp[c] is var simple and not '\0' ? simple : c;

    private static char[] Load()
    {
        var table = new char[char.MaxValue + 1];
        using var stream = typeof(CharConver).Assembly.GetManifestResourceStream("TradToSimp.txt")!;
        using var reader = new StreamReader(stream);
        while (reader.ReadLine() is { } line)
        {
            if (line.StartsWith('#'))
            {
                continue;
            }
            for (var i = 0; i + 1 < line.Length; i += 2)
            {
                table[line[i]] = line[i + 1];
            }
        }
        return table;
    }
}
