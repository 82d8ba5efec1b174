using Microsoft.Extensions.FileProviders;

namespace Server;

/// <summary>Files that the operator has put into a folder. Names given by clients can't lead out of it.</summary>
internal sealed class OperatorFiles(string? folder)
{
    /// <summary>Null if there is no such file, or the name isn't allowed.</summary>
    public string? Find(string name)
    {
        if (folder is null || !Directory.Exists(folder))
        {
            return null;
        }
        using var files = new PhysicalFileProvider(Path.GetFullPath(folder));
        return files.GetFileInfo(name) is { Exists: true, PhysicalPath: { } path } && new FileInfo(path).LinkTarget is null ? path : null;
    }

    /// <summary>Also null if the server can't read the file.</summary>
    public string? ReadText(string name)
    {
        try
        {
            return Find(name) is { } path ? File.ReadAllText(path) : null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            WireLog.InfoThrottled($"Can't read a file of the operator: {e.Message}");
            return null;
        }
    }
}
