using System.IO.Compression;

namespace Client.Community;

/// <summary>Files and folders for plug-ins, within their own folders. All methods return whether they have succeeded.</summary>
public sealed class FileHelper
{
    private const long MaxArchiveBytes = 64 << 20;
    private const int MaxArchiveFiles = 4096;
    private const int MaxArchiveFolders = 4 * MaxArchiveFiles;

    /// <summary>Replaces the folder's contents by those of the archive. If the archive is damaged, the folder stays as it was.</summary>
    public static bool ExtractFile(string? zip, string? folder) => TryOrLog(() =>
    {
        var (source, target) = (PluginFolders.GetCheckedPath(zip), PluginFolders.GetCheckedPath(folder));
        var newFolder = target + ".new";
        DeleteFolderOrFile(newFolder);
        try
        {
            Extract(source, newFolder);
            DeleteFolderOrFile(target);
            Directory.Move(newFolder, target);
        }
        finally
        {
            DeleteFolderOrFile(newFolder);
        }
    });

    public static bool DeleteFile(string? path) => TryOrLog(() =>
    {
        if (PluginFolders.GetCheckedPath(path) is var file && File.Exists(file))
        {
            File.Delete(file);
        }
    });

    public static bool DeleteDir(string? path) => TryOrLog(() => DeleteFolderOrFile(PluginFolders.GetCheckedPath(path)));

    public static bool CreateDir(string? path) => TryOrLog(() =>
    {
        // The check refuses the plug-in's top folders themselves, but these may be created, too: so the check gets a path inside the new folder.
        var folder = Path.GetDirectoryName(PluginFolders.GetCheckedPath(path + "/-"))!;
        if (!Directory.Exists(folder))
        {
            PluginFolders.CheckQuota(0);
            Directory.CreateDirectory(folder);
        }
    });

    private static void DeleteFolderOrFile(string path)
    {
        if (Directory.Exists(path))
        {
            Directory.Delete(path, true);
        }
        else if (File.Exists(path))
        {
            // The installed plug-in could block its successor with a file where the new version's folder belongs.
            File.Delete(path);
        }
    }

    /// <summary>Extracts an archive, without trusting the sizes that it states.</summary>
    private static void Extract(string zip, string folder)
    {
        Directory.CreateDirectory(folder);
        PluginFolders.CheckQuota(MaxArchiveBytes);
        var bytes = File.ReadAllBytes(zip);
        // Checked before the archive's list of files is read.
        if (bytes.AsSpan().Count("PK\x01\x02"u8) > MaxArchiveFiles)
        {
            throw new InvalidDataException("the archive has too many files");
        }
        using var archive = new ZipArchive(new MemoryStream(bytes));
        if (archive.Entries.Any(static entry => PluginFolders.IsTooDeep(entry.FullName))
            || archive.Entries.Sum(static entry => entry.FullName.AsSpan().Count('/')) > MaxArchiveFolders)
        {
            throw new InvalidDataException("the archive has too many or too deep folders");
        }
        var (bytesLeft, chunk) = (MaxArchiveBytes, new byte[4096]);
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
                // Throws if the plug-in has used up its time.
                LuaManager.CheckTime();
                bytesLeft -= count;
                if (bytesLeft < 0)
                {
                    throw new InvalidDataException("the archive is too large");
                }
                target.Write(chunk, 0, count);
            }
        }
    }

    /// <summary>Returns false, and logs the error, if a path is forbidden, the disk refuses something or an archive is damaged.</summary>
    internal static bool TryOrLog(Action action)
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
