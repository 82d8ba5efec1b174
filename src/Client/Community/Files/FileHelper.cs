using System.IO.Compression;

namespace Client.Community;

/// <summary>Files and folders for plug-ins, within their own folders. All answer whether it worked.</summary>
public sealed class FileHelper
{
    private const long MostBytes = 64 << 20;
    private const int MostFiles = 4096;
    private const int MostFolders = 4 * MostFiles;

    /// <summary>The folder has what the archive has, and nothing else. It stays as it was when the archive is no good.</summary>
    public static bool ExtractFile(string? zip, string? folder) => Try(() =>
    {
        var (source, target) = (PluginFolders.Check(zip), PluginFolders.Check(folder));
        var beside = target + ".new";
        Clear(beside);
        try
        {
            Extract(source, beside);
            Clear(target);
            Directory.Move(beside, target);
        }
        finally
        {
            Clear(beside);
        }
    });

    public static bool DeleteFile(string? path) => Try(() =>
    {
        if (PluginFolders.Check(path) is var file && File.Exists(file))
        {
            File.Delete(file);
        }
    });

    public static bool DeleteDir(string? path) => Try(() => Clear(PluginFolders.Check(path)));

    public static bool CreateDir(string? path) => Try(() =>
    {
        // The check knows only what lies in the plug-in's own folders, and these count too.
        var folder = Path.GetDirectoryName(PluginFolders.Check(path + "/-"))!;
        if (!Directory.Exists(folder))
        {
            PluginFolders.CheckRoom(0);
            Directory.CreateDirectory(folder);
        }
    });

    private static void Clear(string folder)
    {
        if (Directory.Exists(folder))
        {
            Directory.Delete(folder, true);
        }
        else if (File.Exists(folder))
        {
            // Or a plug-in could stand in the way of its successor.
            File.Delete(folder);
        }
    }

    /// <summary>What an archive says about its own size counts for nothing.</summary>
    private static void Extract(string zip, string folder)
    {
        Directory.CreateDirectory(folder);
        PluginFolders.CheckRoom(MostBytes);
        var bytes = File.ReadAllBytes(zip);
        // Before anybody reads what it says about each.
        if (bytes.AsSpan().Count("PK\x01\x02"u8) > MostFiles)
        {
            throw new InvalidDataException("the archive has too many files");
        }
        using var archive = new ZipArchive(new MemoryStream(bytes));
        if (archive.Entries.Any(static entry => PluginFolders.IsDeep(entry.FullName)) || archive.Entries.Sum(static entry => entry.FullName.AsSpan().Count('/')) > MostFolders)
        {
            throw new InvalidDataException("the archive has too many folders");
        }
        var (room, chunk) = (MostBytes, new byte[4096]);
        foreach (var entry in archive.Entries.Where(static entry => entry.Name.Length > 0))
        {
            if (SafePath.Below(folder, entry.FullName) is not { } path)
            {
                continue;
            }
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            using var source = entry.Open();
            using var target = File.Create(path);
            while (source.Read(chunk) is > 0 and var count)
            {
                LuaManager.CheckTime();
                room -= count;
                if (room < 0)
                {
                    throw new InvalidDataException("the archive is too large");
                }
                target.Write(chunk, 0, count);
            }
        }
    }

    /// <summary>False, and a line in the log, when the disk or an odd archive has a say in it.</summary>
    internal static bool Try(Action action)
    {
        try
        {
            action();
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or InvalidDataException or NotSupportedException or ArgumentException)
        {
            Loger.LogError(e);
            return false;
        }
    }
}
