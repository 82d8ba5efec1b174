using System.Text;

namespace EngineApi;

/// <summary>Writes files beside and renames them: whatever happens, there is the old file or the new one, never half of one.</summary>
public static class WholeFile
{
    public static void Write(string path, string text) => Write(path, Encoding.UTF8.GetBytes(text));

    public static void Write(string path, ReadOnlySpan<byte> bytes)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        // Two windows of the game may write the same file.
        var beside = $"{path}.{Environment.ProcessId}-{Environment.CurrentManagedThreadId}.new";
        try
        {
            using (var file = new FileStream(beside, FileMode.Create, FileAccess.Write))
            {
                file.Write(bytes);
                file.Flush(true);
            }
            File.Move(beside, path, true);
        }
        catch
        {
            File.Delete(beside);
            throw;
        }
    }
}
