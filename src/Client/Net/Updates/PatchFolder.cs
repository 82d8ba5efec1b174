using System.Text.Json;
using Client.Core;
using Client.Data;

namespace Client.Net;

/// <summary>
/// The files that updates have brought, each update in a folder of its own that never changes: whatever happens, and whichever windows run,
/// a game has all files of one version.
/// </summary>
internal static class PatchFolder
{
    private const long RoomForPlayer = 16 << 20;

    /// <summary>Of the file that lists an update's files and their digests.</summary>
    private const string ListEnding = ".json";

    public static string Path => Storage(UpdateSelection.InUse?.Name ?? "");

    private static string Root => ResourceLoaderBase.WriteablePath + ResourceLoaderBase.PatchPath;

    private static string Incoming => ResourceLoaderBase.WriteablePath + "PatchStorage/new";

    private static string Next => ResourceLoaderBase.WriteablePath + "PatchStorage/next";

    /// <summary>The path of a file of the update in use.</summary>
    public static string FileOf(string file) => SafePath.Combine(Path, file)!;

    /// <summary>The path of an identical file that is here already: downloaded for this update, or part of the one in use. Null when there is none.</summary>
    public static string? Find(FileVersion entry, string update) =>
        new[] { FindIncoming(entry.file), SafePath.Combine(Storage(update), entry.file)!, FileOf(entry.file) }.FirstOrDefault(path => IsAt(path, entry));

    /// <summary>Where a downloaded file is kept until all are there.</summary>
    public static string FindIncoming(string file) => SafePath.Combine(Incoming, file)!;

    /// <summary>Whether the file was downloaded, and has the right content.</summary>
    public static bool HasCome(FileVersion entry) => IsAt(FindIncoming(entry.file), entry);

    /// <summary>Whether so many bytes can be downloaded and installed, and the player can still save maps.</summary>
    public static bool HasRoomFor(long bytes)
    {
        var patched = UpdateSelection.InUse is null ? 0 : new DirectoryInfo(Path).EnumerateFiles("*", SearchOption.AllDirectories).
            Sum(static file => file.Length);
        return new DriveInfo(ResourceLoaderBase.WriteablePath).AvailableFreeSpace > 2 * bytes + patched + RoomForPlayer;
    }

    /// <summary>Only one window at a time downloads files. Null while another one does.</summary>
    public static IDisposable? TakeTurn() => Lock("turn");

    /// <summary>Deletes the downloaded files, since they fill the disk.</summary>
    public static void DropIncoming() => LocalStorageBase.Try(static () =>
    {
        Clear(Next);
        Clear(Incoming);
    });

    /// <summary>
    /// Installs an update of a server from downloaded and existing files; the next start uses it. Not for the main thread. Throws when the disk is full
    /// or fails, and then nothing has changed.
    /// </summary>
    public static void Take(string server, string name, FileVersionList list)
    {
        Clear(Next);
        Directory.CreateDirectory(Next);
        List<FileVersion> placed = [];
        foreach (var entry in list.files)
        {
            // The others are the same as in the program.
            if (Find(entry, name) is { } file)
            {
                Copy(file, SafePath.Combine(Next, entry.file)!);
                placed.Add(entry);
            }
        }
        UpdateSelection.Change(history =>
        {
            AtomicFile.Write(Storage(name) + ListEnding, JsonSerializer.Serialize(new FileVersionList(placed)));
            if (!Directory.Exists(Storage(name)))
            {
                Directory.Move(Next, Storage(name));
            }
            else
            {
                Mend(name, placed);
            }
            return history.Take(server, name);
        });
        Clear(Next);
        Clear(Incoming);
        // Sets the files' times, so that the next start needn't read them.
        IsWhole(name);
    }

    /// <summary>Whether an update's files are intact. Those with the right length and the time of its list needn't be read.</summary>
    public static bool IsWhole(string name)
    {
        var listFile = Storage(name) + ListEnding;
        FileVersionList? list = null;
        LocalStorageBase.Try(() => list = File.Exists(listFile) ? FileVersionList.Parse(File.ReadAllText(listFile)) : null);
        var time = File.GetLastWriteTimeUtc(listFile);
        return list?.files.TrueForAll(entry =>
        {
            var file = new FileInfo(SafePath.Combine(Storage(name), entry.file)!);
            if (file.Exists && file.Length == entry.size && file.LastWriteTimeUtc == time)
            {
                return true;
            }
            if (!IsAt(file.FullName, entry))
            {
                return false;
            }
            LocalStorageBase.Try(() => file.LastWriteTimeUtc = time);
            return true;
        }) == true;
    }

    /// <summary>A game has crashed with the update, perhaps because of the disk: next time all of its files are read.</summary>
    public static void MarkSuspect(string name) => LocalStorageBase.Try(() => File.SetLastWriteTimeUtc(Storage(name) + ListEnding, DateTime.UtcNow));

    public static void ClearAllBut(HashSet<string> names)
    {
        if (Directory.Exists(Root))
        {
            foreach (var folder in new DirectoryInfo(Root).GetDirectories().Where(folder => !names.Contains(folder.Name)))
            {
                LocalStorageBase.Try(() =>
                {
                    folder.Delete(true);
                    File.Delete(folder.FullName + ListEnding);
                });
            }
        }
    }

    /// <summary>A lock that one process at a time holds, at most until it ends. Null while another one has it.</summary>
    public static IDisposable? Lock(string name)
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

    private static string Storage(string name) => System.IO.Path.Combine(Root, name);

    private static bool IsAt(string path, FileVersion entry) => File.Exists(path) && MD5Code.GetMD5HashFromFile(path) == entry.md5;

    /// <summary>Another window still uses the folder, so only what is damaged there is replaced.</summary>
    private static void Mend(string name, List<FileVersion> files)
    {
        foreach (var entry in files)
        {
            var path = SafePath.Combine(Storage(name), entry.file)!;
            if (!IsAt(path, entry))
            {
                Directory.CreateDirectory(System.IO.Path.GetDirectoryName(path)!);
                File.Move(SafePath.Combine(Next, entry.file)!, path, true);
            }
        }
    }

    private static void Copy(string from, string to)
    {
        Directory.CreateDirectory(System.IO.Path.GetDirectoryName(to)!);
        File.Copy(from, to, true);
    }

    private static void Clear(string folder)
    {
        if (Directory.Exists(folder))
        {
            Directory.Delete(folder, true);
        }
    }
}
