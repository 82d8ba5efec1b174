using System.Text.RegularExpressions;

namespace Client.Maps;

/// <summary>Reads the scripts' tables of constants without running them, for whatever starts before the scripts do.</summary>
internal static partial class TableFiles
{
    /// <summary>The rows of "TBX.name"; null when there is no such table.</summary>
    public static IEnumerable<(string Key, ConfigCells? Row)>? Read(string name)
    {
        var file = $"lua/tables/{name.Split('.')[^1]}.lua";
        return ContentFiles.Exists(file)
            ? Row().Matches(ContentFiles.ReadText(file)!).Select(row => (row.Groups[1].Value, (ConfigCells?)new ConfigCells(Cells(row.Groups[2].Value))))
            : null;
    }

    private static Dictionary<string, string> Cells(string row) =>
        Cell().Matches(row).ToDictionary(cell => cell.Groups[1].Value, cell => cell.Groups[2].Value + cell.Groups[3].Value);

    [GeneratedRegex(@"\[(\d+)\] = \{(.*?)\}", RegexOptions.Singleline)]
    private static partial Regex Row();

    [GeneratedRegex("""(\w+) = (?:"([^"]*)"|([\d.]+))""")]
    private static partial Regex Cell();
}
