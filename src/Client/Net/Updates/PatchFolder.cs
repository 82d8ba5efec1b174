using Client.Core;
using Client.Data;

namespace Client.Net;

/// <summary>
/// The files that updates have brought. New ones gather beside, and all take their places at once: whatever happens meanwhile, the game finds
/// the old state or the new one.
/// </summary>
internal static class PatchFolder
{
    private const long RoomForPlayer = 16 << 20;

    public static string Path => ResourceLoaderBase.WriteablePath + "Patch3";

    private static string Incoming => ResourceLoaderBase.WriteablePath + "PatchStorage/new";

    private static string Next => ResourceLoaderBase.WriteablePath + "PatchStorage/next";

    private static string Before => ResourceLoaderBase.WriteablePath + "PatchStorage/before";

    public static bool Exists => Directory.Exists(Path);

    public static string Find(string file) => SafePath.Below(Path, file)!;

    /// <summary>Where a file waits until all have come.</summary>
    public static string FindIncoming(string file) => SafePath.Below(Incoming, file)!;

    /// <summary>Ends what a crash has left in the middle.</summary>
    public static void Mend()
    {
        if (!Exists && Directory.Exists(Before))
        {
            LocalStorageBase.Try(static () => Directory.Move(Before, Path));
        }
    }

    /// <summary>Whether the incoming file is what it should be.</summary>
    public static bool HasCome(FileVersion entry) =>
        File.Exists(FindIncoming(entry.file)) && MD5Code.GetMD5HashFromFile(FindIncoming(entry.file)) == entry.md5;

    /// <summary>Whether so many bytes can come and take their places, and the player can still save maps.</summary>
    public static bool HasRoomFor(long bytes)
    {
        var patched = Exists ? new DirectoryInfo(Path).EnumerateFiles("*", SearchOption.AllDirectories).Sum(static file => file.Length) : 0;
        return new DriveInfo(ResourceLoaderBase.WriteablePath).AvailableFreeSpace > 2 * bytes + patched + RoomForPlayer;
    }

    /// <summary>Gives the room back that new files have taken.</summary>
    public static void DropIncoming() => LocalStorageBase.Try(static () =>
    {
        Clear(Next);
        Clear(Incoming);
    });

    /// <summary>Off the game's thread. Throws when the disk refuses, and then nothing has changed.</summary>
    public static void TakeIncoming(IEnumerable<FileVersion> files)
    {
        Clear(Next);
        if (Exists)
        {
            foreach (var file in Directory.EnumerateFiles(Path, "*", SearchOption.AllDirectories))
            {
                Place(file, System.IO.Path.Combine(Next, System.IO.Path.GetRelativePath(Path, file)));
            }
        }
        foreach (var entry in files)
        {
            Place(FindIncoming(entry.file), SafePath.Below(Next, entry.file)!);
        }
        Clear(Before);
        if (Exists)
        {
            Directory.Move(Path, Before);
        }
        try
        {
            Directory.Move(Next, Path);
        }
        catch (IOException)
        {
            Mend();
            throw;
        }
        Clear(Before);
        Clear(Incoming);
    }

    public static void Delete() => LocalStorageBase.Try(static () =>
    {
        Clear(Before);
        Clear(Path);
    });

    private static void Place(string from, string to)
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
