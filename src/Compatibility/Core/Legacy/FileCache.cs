namespace Client.Core.Legacy;

/// <summary>Text files of the program that have been read once.</summary>
public sealed class FileCache : Singleton<FileCache>
{
    private readonly Dictionary<string, Files> _files = [];

    /// <summary>Null if it replaces another file.</summary>
    public Files? AddFiles(string name, Files f)
    {
        var isNew = !_files.ContainsKey(name);
        _files[name] = f;
        return isNew ? f : null;
    }

    /// <summary>Returns the file, ready to be read from its first line. Null if it isn't cached and can't be loaded, or shouldn't be.</summary>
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
