using System.Globalization;

namespace Client.Maps;

/// <summary>One row of a table of constants from the scripts: its cells as texts, by column.</summary>
public sealed class ConfigCells(IReadOnlyDictionary<string, string?> texts)
{
    public string GetText(string column) => texts.GetValueOrDefault(column) ?? "";

    /// <summary>0 for a missing or empty cell; any other text must be a whole number.</summary>
    public int GetNumber(string column) => GetText(column) is { Length: > 0 } text ? int.Parse(text, CultureInfo.InvariantCulture) : 0;
}
