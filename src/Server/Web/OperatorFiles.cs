using Microsoft.Extensions.FileProviders;

namespace Server;

/// <summary>Files that whoever runs the server has put into a folder. Names from outside never lead out of it.</summary>
internal sealed class OperatorFiles(string? folder)
{
    /// <summary>Null when there is none, or the name is no good.</summary>
    public string? Find(string name)
    {
        if (folder is null || !Directory.Exists(folder))
        {
            return null;
        }
        using var files = new PhysicalFileProvider(Path.GetFullPath(folder));
        return files.GetFileInfo(name) is { Exists: true, PhysicalPath: { } path } && new FileInfo(path).LinkTarget is null ? path : null;
    }

    /// <summary>Null also for one that the server may not read.</summary>
    public string? ReadText(string name)
    {
        try
        {
            return Find(name) is { } path ? File.ReadAllText(path) : null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            WireLog.Note(e.Message);
            return null;
        }
    }
}
