namespace Client.Data;

/// <summary>
/// The folder of everything that belongs to the player. One that takes nothing is no reason not to play: a copy of it serves this run, so that nobody
/// else has to think of it.
/// </summary>
internal static class PlayerFolder
{
    private static readonly EnumerationOptions s_all = new() { RecurseSubdirectories = true, AttributesToSkip = FileAttributes.ReparsePoint };

    /// <summary>Where nothing of this run is kept; empty when all is well.</summary>
    public static string Unwritable { get; private set; } = "";

    /// <summary>The path to use.</summary>
    public static string Open(string wanted)
    {
        Unwritable = "";
        try
        {
            var folder = Directory.CreateDirectory(wanted).FullName;
            File.Create($"{folder}/{Environment.ProcessId}.try", 1, FileOptions.DeleteOnClose).Dispose();
            return folder;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException)
        {
            Unwritable = wanted;
            Debug.LogWarning($"Nothing of this run will be kept: {e.Message}");
        }
        var copy = wanted;
        LocalStorageBase.Try(() =>
        {
            copy = Directory.CreateTempSubdirectory("unsaved-").FullName;
            AppDomain.CurrentDomain.ProcessExit += (_, _) => Directory.Delete(copy, true);
            Copy(wanted, copy);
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
                // The file may be closed, and then its copy is, too.
                File.SetAttributes(target, FileAttributes.Normal);
            });
        }
    }
}
