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

    /// <summary>Of the file that says what an update's files have to be.</summary>
    private const string ListEnding = ".json";

    public static string Path => Storage(UpdateChoice.InUse?.Name ?? "");

    private static string Root => ResourceLoaderBase.WriteablePath + ResourceLoaderBase.PatchPath;

    private static string Incoming => ResourceLoaderBase.WriteablePath + "PatchStorage/new";

    private static string Next => ResourceLoaderBase.WriteablePath + "PatchStorage/next";

    /// <summary>Where a file of the update in use lies.</summary>
    public static string FileOf(string file) => SafePath.Below(Path, file)!;

    /// <summary>Where such a file lies here already: it has come for this update, or the one in use has the same. Null when it has to come.</summary>
    public static string? Find(FileVersion entry, string update) =>
        new[] { FindIncoming(entry.file), SafePath.Below(Storage(update), entry.file)!, FileOf(entry.file) }.FirstOrDefault(path => IsAt(path, entry));

    /// <summary>Where a file waits until all have come.</summary>
    public static string FindIncoming(string file) => SafePath.Below(Incoming, file)!;

    /// <summary>Whether the incoming file is what it should be.</summary>
    public static bool HasCome(FileVersion entry) => IsAt(FindIncoming(entry.file), entry);

    /// <summary>Whether so many bytes can come and take their places, and the player can still save maps.</summary>
    public static bool HasRoomFor(long bytes)
    {
        var patched = UpdateChoice.InUse is null ? 0 : new DirectoryInfo(Path).EnumerateFiles("*", SearchOption.AllDirectories).Sum(static file => file.Length);
        return new DriveInfo(ResourceLoaderBase.WriteablePath).AvailableFreeSpace > 2 * bytes + patched + RoomForPlayer;
    }

    /// <summary>Only one window at a time fetches files. Null while it is another's turn.</summary>
    public static IDisposable? TakeTurn() => Lock("turn");

    /// <summary>Gives the room back that new files have taken.</summary>
    public static void DropIncoming() => LocalStorageBase.Try(static () =>
    {
        Clear(Next);
        Clear(Incoming);
    });

    /// <summary>
    /// Puts an update of a server together from what has come and what is there already; the next start goes by it. Off the game's thread. Throws
    /// when the disk refuses, and then nothing has changed.
    /// </summary>
    public static void Take(string server, string name, FileVersionList list)
    {
        Clear(Next);
        Directory.CreateDirectory(Next);
        List<FileVersion> placed = [];
        foreach (var entry in list.files)
        {
            // The others are as they came with the program.
            if (Find(entry, name) is { } file)
            {
                Copy(file, SafePath.Below(Next, entry.file)!);
                placed.Add(entry);
            }
        }
        UpdateChoice.Change(history =>
        {
            WholeFile.Write(Storage(name) + ListEnding, JsonSerializer.Serialize(new FileVersionList(placed)));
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
        // The next start only has to look at their times.
        IsWhole(name);
    }

    /// <summary>Whether an update's files are as they came. Those that bear its list's time and have their length needn't be read.</summary>
    public static bool IsWhole(string name)
    {
        var listFile = Storage(name) + ListEnding;
        FileVersionList? list = null;
        LocalStorageBase.Try(() => list = File.Exists(listFile) ? FileVersionList.Parse(File.ReadAllText(listFile)) : null);
        var time = File.GetLastWriteTimeUtc(listFile);
        return list?.files.TrueForAll(entry =>
        {
            var file = new FileInfo(SafePath.Below(Storage(name), entry.file)!);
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

    /// <summary>A game has ended badly with it, perhaps by the disk's fault: next time all of its files are read.</summary>
    public static void Doubt(string name) => LocalStorageBase.Try(() => File.SetLastWriteTimeUtc(Storage(name) + ListEnding, DateTime.UtcNow));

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

    /// <summary>Held by one program at a time, and ends with it. Null while another has it.</summary>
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
            var path = SafePath.Below(Storage(name), entry.file)!;
            if (!IsAt(path, entry))
            {
                Directory.CreateDirectory(System.IO.Path.GetDirectoryName(path)!);
                File.Move(SafePath.Below(Next, entry.file)!, path, true);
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
