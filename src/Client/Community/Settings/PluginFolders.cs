namespace Client.Community;

/// <summary>The only folders that a plug-in can use, since it isn't trusted: paths that lead elsewhere are refused.</summary>
internal static class PluginFolders
{
    /// <summary>The limit for all folders together, so that no plug-in can fill the disk.</summary>
    private const long MaxBytes = 256L << 20;

    /// <summary>The maximum number of folders in a path, since each of them is checked.</summary>
    private const int MaxPathDepth = 32;

    /// <summary>The limit for the number of files and folders.</summary>
    private const int MaxEntries = 50_000;

    /// <summary>Contains the installed plug-in and the previous one.</summary>
    public static string Patch => CreateFolder("kolvex_nimbra_patch");

    public static string Data => CreateFolder("kolvex_nimbra_data");

    public static string Cache => CreateFolder("kolvex_nimbra_cache");

    /// <summary>The full path of a file or folder inside one of the three folders; throws for anything else, these folders themselves included.</summary>
    public static string GetCheckedPath(string? path)
    {
        // With a slash at its end, a folder would count as something within itself.
        var name = Path.TrimEndingDirectorySeparator(path ?? "");
        foreach (var folder in (ReadOnlySpan<string>)[Patch, Data, Cache])
        {
            if (SafePath.Combine(folder, name) is { } full && !IsTooDeep(full[folder.Length..]) && !HasSymbolicLink(folder, full))
            {
                return full;
            }
        }
        throw new UnauthorizedAccessException("A plug-in may use its own folders only.");
    }

    /// <summary>Throws if a running plug-in has no room for that many bytes. While no plug-in runs there is no limit, so that one can be installed.</summary>
    public static void CheckQuota(long bytes)
    {
        if (LuaManager.scriptHost is null)
        {
            return;
        }
        var entries = new[] { Patch, Data, Cache }
            .SelectMany(static folder => new DirectoryInfo(folder).EnumerateFileSystemInfos("*", SearchOption.AllDirectories)).Take(MaxEntries).ToList();
        if (entries.Count == MaxEntries || entries.Sum(static entry => (entry as FileInfo)?.Length ?? 0) + bytes > MaxBytes)
        {
            throw new IOException("The plug-in's folders are full.");
        }
    }

    public static bool IsTooDeep(string path) => path.Count(static character => character is '/' or '\\') > MaxPathDepth;

    private static bool HasSymbolicLink(string folder, string path)
    {
        for (var at = path; at is not null && at.Length > folder.Length; at = Path.GetDirectoryName(at))
        {
            if (new FileInfo(at).LinkTarget is not null)
            {
                return true;
            }
        }
        return false;
    }

    private static string CreateFolder(string name) => Directory.CreateDirectory(Path.Combine(Application.persistentDataPath, name)).FullName + "/";
}
