namespace EngineApi;

/// <summary>Keeps file names that come from scripts, maps or the network inside the folder they belong to.</summary>
public static class SafePath
{
    /// <summary>The full path of a file or folder below another folder; null when the name leads anywhere else.</summary>
    public static string? Combine(string folder, string name)
    {
        if (string.IsNullOrEmpty(name) || name.Contains('\0'))
        {
            return null;
        }
        var root = Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder));
        var full = Path.GetFullPath(name.Replace('\\', '/'), root);
        return full.Length > root.Length + 1 && full.StartsWith(root, StringComparison.Ordinal) && full[root.Length] == Path.DirectorySeparatorChar
            ? full
            : null;
    }
}
