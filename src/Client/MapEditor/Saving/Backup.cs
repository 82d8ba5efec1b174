using System.Text.Json;
using Client.Maps;

namespace Client.MapEditor;

/// <summary>
/// The backup of a map that is being built, in case the game ends unexpectedly. Each running editor writes its own file, which also contains the map's id.
/// Meanwhile it holds a second file open as a lock. A backup that isn't locked can be restored.
/// </summary>
public sealed class Backup : IDisposable
{
    private const int MaxEditors = 99;

    /// <summary>The last member of the document, with the map's id. Other readers ignore it.</summary>
    private const string MapIdKey = "backup_of";

    private readonly FileStream _lock;

    private Backup(MapFile file, FileStream lockFile) => (File, _lock) = (file, lockFile);

    public MapFile File { get; }

    /// <summary>Null if no backup file can be created.</summary>
    public static Backup? TryCreate() => GetPossibleFiles().Where(static file => !file.Exists).Select(TryLock).OfType<Backup>().FirstOrDefault();

    /// <summary>The backups that no running editor has locked, the oldest first. The caller disposes them.</summary>
    public static IEnumerable<Backup> FindOrphaned() =>
        GetPossibleFiles().Where(static file => file.Exists).OrderBy(static file => System.IO.File.GetLastWriteTimeUtc(file.Path)).Select(TryLock)
            .OfType<Backup>();

    /// <summary>Any thread may call it, but only one at a time.</summary>
    public bool Write(string json, string mapId) => File.Write($"{json[..^1]},\"{MapIdKey}\":{JsonSerializer.Serialize(mapId)}}}");

    /// <summary>The map and its id; null if either is missing.</summary>
    public (string Json, string MapId)? Read()
    {
        if (File.Read() is not { } text)
        {
            return null;
        }
        using var document = JsonDocument.Parse(text);
        var end = text.LastIndexOf($",\"{MapIdKey}\":", StringComparison.Ordinal);
        return end > 0 && document.RootElement.TryGetProperty(MapIdKey, out var id) && id.GetString() is { Length: > 0 } mapId ? (text[..end] + "}", mapId)
            : null;
    }

    /// <summary>Deletes the backup, which is no longer needed, and releases its lock.</summary>
    public void Delete()
    {
        File.Delete();
        Dispose();
    }

    public void Dispose() => _lock.Dispose();

    /// <summary>The files that backups may use, whether they exist or not, including those from before the first login.</summary>
    private static IEnumerable<MapFile> GetPossibleFiles() => new[] { LocalStorageMapTmp.ins.OwnerId, "" }.Distinct()
        .SelectMany(static owner =>
            Enumerable.Range(1, MaxEditors).Select(number => $"{owner}{LocalStorageMapTmp.BackupSuffix}{(number > 1 ? "_" + number : "")}.json"))
        .Select(static name => new MapFile(Path.Combine(LocalStorageMapTmp.ins.GetRootDirectory(), name)));

    /// <summary>Locks a file; null if that fails or another editor has it. The system releases the lock when the program ends, even after a crash.</summary>
    private static Backup? TryLock(MapFile file)
    {
        var path = file.Path + ".lock";
        try
        {
            return new Backup(file, new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None));
        }
        catch (IOException) when (System.IO.File.Exists(path))
        {
            // Another editor has it.
            return null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Debug.LogWarning(e.Message);
            return null;
        }
    }
}
