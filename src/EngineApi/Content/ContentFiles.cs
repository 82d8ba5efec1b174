namespace EngineApi;

/// <summary>Finds the game's files in several folders: those in earlier folders take precedence over later ones.</summary>
public static class ContentFiles
{
    /// <summary>Never changed, only replaced, since other threads may use it.</summary>
    private static string[] s_roots = [FindBasePath()];

    /// <summary>The folder that was installed with the game.</summary>
    public static string basePath => s_roots[^1];

    /// <summary>Sets the folders by precedence: first those of updates, last the one that was installed with the game.</summary>
    public static void SetRoots(params string[] folders) => s_roots = [.. folders.Select(Path.GetFullPath)];

    /// <summary>Finds the folder "content" beside the program or, in the repository, in a folder above it.</summary>
    public static string FindBasePath()
    {
        for (var at = new DirectoryInfo(AppContext.BaseDirectory); at is not null; at = at.Parent)
        {
            var folder = Path.Combine(at.FullName, "content");
            if (Directory.Exists(folder))
            {
                return folder;
            }
        }
        return Path.Combine(AppContext.BaseDirectory, "content");
    }

    /// <summary>The full path of a content file, or null. Paths that lead out of the content are never found.</summary>
    public static string? Find(string path)
    {
        foreach (var root in s_roots)
        {
            if (SafePath.Combine(root, path) is { } full && File.Exists(full))
            {
                return full;
            }
        }
        return null;
    }

    public static bool Exists(string path) => Find(path) is not null;

    /// <summary>Null, with an error in the log, if the file is missing or can't be read.</summary>
    public static string? ReadText(string path) => Read(path, File.ReadAllText);

    public static byte[]? ReadBytes(string path) => Read(path, File.ReadAllBytes);

    /// <summary>The content paths of all files with this ending in a folder and its subfolders, each once, sorted.</summary>
    public static IReadOnlyList<string> List(string folder, string extension)
    {
        var found = new SortedSet<string>(StringComparer.Ordinal);
        foreach (var root in s_roots)
        {
            if (SafePath.Combine(root, folder) is { } full && Directory.Exists(full))
            {
                found.UnionWith(Directory.EnumerateFiles(full, "*" + extension, SearchOption.AllDirectories)
                    .Select(file => Path.GetRelativePath(root, file).Replace('\\', '/')));
            }
        }
        return [.. found];
    }

    private static T? Read<T>(string path, Func<string, T> read) where T : class
    {
        if (Find(path) is not { } full)
        {
            Debug.LogError($"{path}: there is no such content file.");
            return null;
        }
        try
        {
            return read(full);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Debug.LogError($"{path}: {e.Message}");
            return null;
        }
    }
}
