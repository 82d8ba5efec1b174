using System.IO.Compression;

namespace Client.Community;

/// <summary>Files and folders for plug-ins, within their own folders. All methods return whether they have succeeded.</summary>
public sealed class FileHelper
{
    private const long MostBytes = 64 << 20;
    private const int MostFiles = 4096;
    private const int MostFolders = 4 * MostFiles;

    /// <summary>Replaces the folder's contents by those of the archive. If the archive is damaged, the folder stays as it was.</summary>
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
        // The check refuses the plug-in's top folders themselves, but these may be created, too: so it gets a path within.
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
            // Otherwise a plug-in could leave a file in the place of its successor's folder.
            File.Delete(folder);
        }
    }

    /// <summary>Extracts an archive, without trusting the sizes that it states.</summary>
    private static void Extract(string zip, string folder)
    {
        Directory.CreateDirectory(folder);
        PluginFolders.CheckRoom(MostBytes);
        var bytes = File.ReadAllBytes(zip);
        // Checked before the list of its files is read.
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
            if (SafePath.Combine(folder, entry.FullName) is not { } path)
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

    /// <summary>Returns false, and logs the error, if the disk refuses something or an archive is damaged.</summary>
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
