namespace Client.Core;

/// <summary>Masks the listed words in the names above fighters. Until a list is loaded, names stay as they are.</summary>
public static class WordFilter
{
    private static readonly TrieFilter s_filter = new();

    /// <summary>The text, with an asterisk for each character of a listed word.</summary>
    public static string? GetFilterWord(string? text) => s_filter.Replace(text, '*');

    /// <summary>Adds the words of the content's text file "path/name.txt". If the file is missing, an error is logged.</summary>
    public static void InitLoadWord(string path, string name) =>
        AddWords(ContentFiles.ReadText(Path.Combine(path, name + ".txt")) ?? "");

    /// <summary>Adds a list with one word a line.</summary>
    public static void AddWords(string list)
    {
        foreach (var line in list.AsSpan().EnumerateLines())
        {
            s_filter.AddKey(line.ToString());
        }
    }
}
