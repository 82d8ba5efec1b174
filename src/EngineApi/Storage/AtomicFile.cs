using System.Text;

namespace EngineApi;

/// <summary>Writes a new file first and then renames it: whatever happens, there is the old content or the new, never half of it.</summary>
public static class AtomicFile
{
    private const string TempSuffix = ".new";

    public static void Write(string path, string text) => Write(path, Encoding.UTF8.GetBytes(text));

    public static void Write(string path, ReadOnlySpan<byte> bytes)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        // The game may be running twice, and both processes may write the same file.
        var tempPath = $"{path}.{Environment.ProcessId}-{Environment.CurrentManagedThreadId}{TempSuffix}";
        try
        {
            using (var file = new FileStream(tempPath, FileMode.Create, FileAccess.Write))
            {
                file.Write(bytes);
                file.Flush(flushToDisk: true);
            }
            File.Move(tempPath, path, overwrite: true);
        }
        catch
        {
            File.Delete(tempPath);
            throw;
        }
    }

    /// <summary>Deletes files in and below a folder that were left when a process was killed while writing. Newer files may still be in use.</summary>
    public static void ClearLeftovers(string folder, DateTime before)
    {
        var options = new EnumerationOptions { RecurseSubdirectories = true, AttributesToSkip = FileAttributes.ReparsePoint };
        foreach (var file in new DirectoryInfo(folder).EnumerateFiles($"*.*-*{TempSuffix}", options).Where(file => file.LastWriteTimeUtc < before))
        {
            file.Delete();
        }
    }
}
