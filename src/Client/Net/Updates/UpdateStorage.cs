using System.Text.Json;
using Client.Core;
using Client.Data;

namespace Client.Net;

/// <summary>
/// The files that updates have brought, each update in a folder of its own. No file there is ever replaced by another version, so each running game has
/// all files of one version, however many run at the same time.
/// </summary>
internal static class UpdateStorage
{
    private const long BytesReservedForMaps = 16 << 20;

    /// <summary>The extension of the file that lists an update's files and their digests.</summary>
    private const string ListExtension = ".json";

    /// <summary>The folder of the update in use.</summary>
    public static string Path => GetUpdateFolder(UpdateSelection.Current?.Name ?? "");

    private static string Root => ResourceLoaderBase.WriteablePath + ResourceLoaderBase.PatchPath;

    /// <summary>The folder of downloaded files, until the update is complete.</summary>
    private static string Incoming => ResourceLoaderBase.WriteablePath + "PatchStorage/new";

    /// <summary>The folder in which the next update is assembled.</summary>
    private static string Staging => ResourceLoaderBase.WriteablePath + "PatchStorage/next";

    /// <summary>The path of a file of the update in use.</summary>
    public static string GetFilePath(string file) => SafePath.Combine(Path, file)!;

    /// <summary>An identical file on this machine: downloaded or installed for this update, or part of the one in use. Null if there is none.</summary>
    public static string? Find(FileVersion entry, string update) =>
        new[] { GetIncomingPath(entry.file), SafePath.Combine(GetUpdateFolder(update), entry.file)!, GetFilePath(entry.file) }
            .FirstOrDefault(path => HasFile(path, entry));

    /// <summary>Where a downloaded file is kept until all are there.</summary>
    public static string GetIncomingPath(string file) => SafePath.Combine(Incoming, file)!;

    /// <summary>Whether the file was downloaded, and has the right content.</summary>
    public static bool IsDownloaded(FileVersion entry) => HasFile(GetIncomingPath(entry.file), entry);

    /// <summary>Whether there is space to download and install an update of this size, and still to save maps.</summary>
    public static bool HasSpaceFor(long bytes)
    {
        var installedBytes = UpdateSelection.Current is null ? 0 : new DirectoryInfo(Path).EnumerateFiles("*", SearchOption.AllDirectories)
            .Sum(static file => file.Length);
        return new DriveInfo(ResourceLoaderBase.WriteablePath).AvailableFreeSpace > 2 * bytes + installedBytes + BytesReservedForMaps;
    }

    /// <summary>A lock for the game whose turn it is to download. Null while another running game has it.</summary>
    public static IDisposable? TryLockDownloads() => TryLock("turn");

    /// <summary>Deletes the downloaded files to free disk space.</summary>
    public static void DeleteIncoming() => LocalStorageBase.Try(static () =>
    {
        DeleteFolder(Staging);
        DeleteFolder(Incoming);
    });

    /// <summary>
    /// Installs an update of a server from downloaded and existing files; the next start uses it. Not for the main thread. Throws when the disk is full
    /// or fails, and then nothing has changed.
    /// </summary>
    public static void Install(string server, string name, FileVersionList list)
    {
        DeleteFolder(Staging);
        Directory.CreateDirectory(Staging);
        List<FileVersion> installed = [];
        foreach (var entry in list.files)
        {
            // A file that isn't found is identical to the one that came with the program.
            if (Find(entry, name) is { } file)
            {
                Copy(file, SafePath.Combine(Staging, entry.file)!);
                installed.Add(entry);
            }
        }
        UpdateSelection.ModifyHistory(history =>
        {
            AtomicFile.Write(GetUpdateFolder(name) + ListExtension, JsonSerializer.Serialize(new FileVersionList(installed)));
            if (!Directory.Exists(GetUpdateFolder(name)))
            {
                Directory.Move(Staging, GetUpdateFolder(name));
            }
            else
            {
                Repair(name, installed);
            }
            return history.AddInstalled(server, name);
        });
        DeleteFolder(Staging);
        DeleteFolder(Incoming);
        // Sets the times of the files, so that the next start needn't read their content.
        IsIntact(name);
    }

    /// <summary>Whether an update's files are intact. Those with the right length and the same date as the update's list needn't be read.</summary>
    public static bool IsIntact(string name)
    {
        var listFile = GetUpdateFolder(name) + ListExtension;
        FileVersionList? list = null;
        LocalStorageBase.Try(() => list = File.Exists(listFile) ? FileVersionList.Parse(File.ReadAllText(listFile)) : null);
        var time = File.GetLastWriteTimeUtc(listFile);
        return list?.files.TrueForAll(entry =>
        {
            var file = new FileInfo(SafePath.Combine(GetUpdateFolder(name), entry.file)!);
            if (file.Exists && file.Length == entry.size && file.LastWriteTimeUtc == time)
            {
                return true;
            }
            if (!HasFile(file.FullName, entry))
            {
                return false;
            }
            LocalStorageBase.Try(() => file.LastWriteTimeUtc = time);
            return true;
        }) == true;
    }

    /// <summary>Makes the next check read all files of the update: after a crash, they may be damaged.</summary>
    public static void RequestFullCheck(string name) =>
        LocalStorageBase.Try(() => File.SetLastWriteTimeUtc(GetUpdateFolder(name) + ListExtension, DateTime.UtcNow));

    public static void DeleteAllExcept(HashSet<string> names)
    {
        if (Directory.Exists(Root))
        {
            foreach (var folder in new DirectoryInfo(Root).GetDirectories().Where(folder => !names.Contains(folder.Name)))
            {
                LocalStorageBase.Try(() =>
                {
                    folder.Delete(true);
                    File.Delete(folder.FullName + ListExtension);
                });
            }
        }
    }

    /// <summary>A lock that only one process at a time can hold, at most until the process ends. Null while another one has it.</summary>
    public static IDisposable? TryLock(string name)
    {
        try
        {
            var path = $"{ResourceLoaderBase.WriteablePath}PatchStorage/{name}.lock";
            Directory.CreateDirectory(System.IO.Path.GetDirectoryName(path)!);
            return new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    private static string GetUpdateFolder(string name) => System.IO.Path.Combine(Root, name);

    private static bool HasFile(string path, FileVersion entry) => File.Exists(path) && MD5Code.GetMD5HashFromFile(path) == entry.md5;

    /// <summary>Another running game may still use the folder, so only damaged files are replaced.</summary>
    private static void Repair(string name, List<FileVersion> files)
    {
        foreach (var entry in files)
        {
            var path = SafePath.Combine(GetUpdateFolder(name), entry.file)!;
            if (!HasFile(path, entry))
            {
                Directory.CreateDirectory(System.IO.Path.GetDirectoryName(path)!);
                File.Move(SafePath.Combine(Staging, entry.file)!, path, true);
            }
        }
    }

    private static void Copy(string from, string to)
    {
        Directory.CreateDirectory(System.IO.Path.GetDirectoryName(to)!);
        File.Copy(from, to, true);
    }

    private static void DeleteFolder(string folder)
    {
        if (Directory.Exists(folder))
        {
            Directory.Delete(folder, true);
        }
    }
}
