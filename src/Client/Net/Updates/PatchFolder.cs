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
    private const string LockEnding = ".lock";

    /// <summary>Of the file that says what an update's files have to be.</summary>
    private const string ListEnding = ".json";
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(3);

    /// <summary>Held while this process uses an update, or the files that came with the program.</summary>
    private static FileStream? s_inUse;

    /// <summary>What the disk didn't take.</summary>
    private static UpdateHistory? s_unsaved;

    /// <summary>The update that this run goes by; null for what came with the program.</summary>
    public static KnownUpdate? Chosen { get; private set; }

    public static string Path => Storage(Chosen?.Name ?? "");

    private static string Root => ResourceLoaderBase.WriteablePath + ResourceLoaderBase.PatchPath;

    private static string Incoming => ResourceLoaderBase.WriteablePath + "PatchStorage/new";

    private static string Next => ResourceLoaderBase.WriteablePath + "PatchStorage/next";

    private static string HistoryFile => ResourceLoaderBase.WriteablePath + "PatchStorage/updates.json";

    /// <summary>Decides which update the game goes by from now on. Before any content is read.</summary>
    /// <param name="isGame">Others that read the content serve players of this machine's own server, and change nothing.</param>
    public static void Choose(bool isGame)
    {
        // A restart within the program is no end of it.
        var own = s_inUse is null ? null : Chosen?.Name ?? UpdateHistory.Program;
        s_inUse?.Dispose();
        (s_inUse, Chosen) = (null, null);
        if (ClientVersions.Base is { } program)
        {
            if (isGame)
            {
                Change(history =>
                {
                    (history, Chosen) = history.For(program).Begin(own, IsHeld, IsWhole);
                    ClearAllBut(history);
                    s_inUse = Hold(Chosen?.Name ?? UpdateHistory.Program, FileShare.Read);
                    if (history.Newest is { } newest && newest.Name != Chosen?.Name)
                    {
                        Debug.LogWarning($"The update {newest.Name} {(newest.Misses == default
                            ? "has been damaged on this disk, and comes again" : "rests for now, since the player didn't come home with it")}");
                    }
                    return history;
                });
            }
            else
            {
                Chosen = Read().For(program).Updates.FirstOrDefault(static update =>
                    update.Homecomings > 0 && Uri.TryCreate(update.Server, UriKind.Absolute, out var server) && server.IsLoopback);
            }
        }
        // Before that, whatever happens isn't its fault.
        ContentFiles.firstPatch = isGame && Chosen is { } update ? () => Note(update.Name, LastStart.Underway) : null;
        ResourceLoaderBase.PatchInUse = Chosen?.Name ?? "";
        ContentFiles.SetRoots(ResourceLoaderBase.PatchedAssetsPath, ContentFiles.basePath);
    }

    /// <summary>Null for one that never came here.</summary>
    public static KnownUpdate? Find(string name) => Read().Find(name);

    /// <summary>The player is on this server, whose players use this update, or what came with the program. False when its files have yet to come.</summary>
    public static bool Follow(string server, string? name)
    {
        Change(history => history.Follow(server, name));
        return name is null || name == Chosen?.Name || Find(name) is { } known && (known.Misses.IsResting || IsWhole(name));
    }

    /// <summary>Whether the game would go by other files if it started anew now.</summary>
    public static bool IsOutdated()
    {
        var own = Chosen?.Name;
        return Read().Choose(update => update.Name == own, name => name == own || IsWhole(name))?.Name != own;
    }

    /// <summary>How the start goes. From any thread: the game's own may be what stands still.</summary>
    public static void Note(string name, LastStart last) => Change(history => history.Note(name, last));

    public static void GiveUp(string name) => Change(history => history.GiveUp(name));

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
        var patched = Chosen is null ? 0 : new DirectoryInfo(Path).EnumerateFiles("*", SearchOption.AllDirectories).Sum(static file => file.Length);
        return new DriveInfo(ResourceLoaderBase.WriteablePath).AvailableFreeSpace > 2 * bytes + patched + RoomForPlayer;
    }

    /// <summary>Only one window at a time fetches files. Null while it is another's turn.</summary>
    public static IDisposable? TakeTurn() => Lock(ResourceLoaderBase.WriteablePath + "PatchStorage/turn" + LockEnding, FileShare.None);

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
        Change(history =>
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

    /// <summary>Back to what came with the program, from the next start on.</summary>
    public static void Forget() => Change(static _ => UpdateHistory.Empty);

    private static string Storage(string name) => System.IO.Path.Combine(Root, name);

    private static bool IsAt(string path, FileVersion entry) => File.Exists(path) && MD5Code.GetMD5HashFromFile(path) == entry.md5;

    /// <summary>Whether an update's files are as they came. Those that bear its list's time and have their length needn't be read.</summary>
    private static bool IsWhole(string name)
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

    private static UpdateHistory Read()
    {
        var history = s_unsaved ?? UpdateHistory.Empty;
        if (s_unsaved is null && File.Exists(HistoryFile))
        {
            LocalStorageBase.Try(() => history = UpdateHistory.Parse(File.ReadAllText(HistoryFile)));
        }
        return history;
    }

    /// <summary>One window after the other.</summary>
    private static void Change(Func<UpdateHistory, UpdateHistory> change)
    {
        using var turn = WaitForHistory();
        var before = Read();
        var after = change(before);
        if (!ReferenceEquals(before, after) && after.ToString() != before.ToString())
        {
            s_unsaved = LocalStorageBase.Try(() => WholeFile.Write(HistoryFile, after.ToString()))
                || LocalStorageBase.Try(() => WriteInPlace(HistoryFile, after.ToString())) ? null : after;
        }
    }

    /// <summary>A full disk still takes what has room where the old text lies: or each start would try what has just failed.</summary>
    private static void WriteInPlace(string path, string text)
    {
        using var file = new FileStream(path, FileMode.Open, FileAccess.Write);
        file.Write(System.Text.Encoding.UTF8.GetBytes(text));
        file.SetLength(file.Position);
    }

    private static FileStream? WaitForHistory()
    {
        for (var wait = System.Diagnostics.Stopwatch.StartNew(); wait.Elapsed < Patience; Thread.Sleep(10))
        {
            if (Lock(HistoryFile + LockEnding, FileShare.None) is { } turn)
            {
                return turn;
            }
        }
        return null;
    }

    /// <summary>Several can share a hold; who wants it alone gets it only when nobody else has one. It ends with the process, however that ends.</summary>
    private static FileStream? Hold(string name, FileShare share) => Lock(Storage(name) + LockEnding, share);

    private static FileStream? Lock(string path, FileShare share)
    {
        try
        {
            Directory.CreateDirectory(System.IO.Path.GetDirectoryName(path)!);
            if (!File.Exists(path))
            {
                File.Create(path).Dispose();
            }
            return new FileStream(path, FileMode.Open, FileAccess.Read, share);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    private static bool IsHeld(string name)
    {
        using var alone = Hold(name, FileShare.None);
        return alone is null;
    }

    private static void ClearAllBut(UpdateHistory history)
    {
        if (!Directory.Exists(Root))
        {
            return;
        }
        foreach (var folder in new DirectoryInfo(Root).GetDirectories())
        {
            if (history.Find(folder.Name) is not null)
            {
                continue;
            }
            using var alone = Hold(folder.Name, FileShare.None);
            if (alone is not null)
            {
                LocalStorageBase.Try(() =>
                {
                    folder.Delete(true);
                    File.Delete(folder.FullName + ListEnding);
                    File.Delete(alone.Name);
                });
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
