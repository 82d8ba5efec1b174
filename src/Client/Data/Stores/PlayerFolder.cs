namespace Client.Data;

/// <summary>
/// The folder of all the player's files. If nothing can be written there, this run uses a temporary copy, so that no other code has to handle
/// this case.
/// </summary>
internal static class PlayerFolder
{
    private static readonly EnumerationOptions s_all = new() { RecurseSubdirectories = true, AttributesToSkip = FileAttributes.ReparsePoint };

    /// <summary>The folder that can't be written, in which case nothing of this run is saved; empty if all is well.</summary>
    public static string UnwritableFolder { get; private set; } = "";

    /// <summary>Returns the folder to use: the preferred one, or the temporary copy.</summary>
    public static string Open(string preferred)
    {
        UnwritableFolder = "";
        try
        {
            var folder = Directory.CreateDirectory(preferred).FullName;
            File.Create($"{folder}/{Environment.ProcessId}.try", 1, FileOptions.DeleteOnClose).Dispose();
            return folder;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException)
        {
            UnwritableFolder = preferred;
            Debug.LogWarning($"Can't write user data; this session won't be saved: {e.Message}");
        }
        var copy = preferred;
        LocalStorageBase.Try(() =>
        {
            copy = Directory.CreateTempSubdirectory("unsaved-").FullName;
            AppDomain.CurrentDomain.ProcessExit += (_, _) => Directory.Delete(copy, true);
            Copy(preferred, copy);
        });
        return copy;
    }

    private static void Copy(string from, string to)
    {
        if (!Directory.Exists(from))
        {
            return;
        }
        foreach (var file in Directory.EnumerateFiles(from, "*", s_all))
        {
            var target = Path.Combine(to, Path.GetRelativePath(from, file));
            LocalStorageBase.Try(() =>
            {
                Directory.CreateDirectory(Path.GetDirectoryName(target)!);
                File.Copy(file, target);
                // The copy of a read-only file would be read-only, too.
                File.SetAttributes(target, FileAttributes.Normal);
            });
        }
    }
}
