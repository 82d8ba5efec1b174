namespace Client.Core.Legacy;

/// <summary>Keeps the game's text files in memory once they have been read.</summary>
public sealed class FileCache : Singleton<FileCache>
{
    private readonly Dictionary<string, Files> _files = [];

    /// <summary>Returns the added file, but null if it has replaced another one.</summary>
    public Files? AddFiles(string name, Files f)
    {
        var isNew = !_files.ContainsKey(name);
        _files[name] = f;
        return isNew ? f : null;
    }

    /// <summary>Returns the file, ready to be read from its first line. If it isn't cached, it is only loaded with <paramref name="auto_add"/>.</summary>
    public Files? GetFiles(string name, bool auto_add)
    {
        if (_files.TryGetValue(name, out var known))
        {
            return known.ResetLines();
        }
        return auto_add && Files.Create(name) is { } loaded ? AddFiles(name, loaded) : null;
    }

    public void Clear() => _files.Clear();

    public static void PrintCacheStatus()
    {
        Debug.Log($"FileCache: {ins._files.Count} in Cache");
        foreach (var (name, file) in ins._files)
        {
            Debug.Log($"FileCache: {name} Size={(file.GetString()?.Length ?? 0) * sizeof(char)}");
        }
    }
}
