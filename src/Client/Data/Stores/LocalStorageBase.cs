namespace Client.Data;

/// <summary>A folder of files below the cache folder, with limits on their number and their total size.</summary>
public abstract class LocalStorageBase
{
    private const long BytesPerMegabyte = 1 << 20;

    private int _maxFileCount;
    private int _maxTotalMegabytes;

    /// <summary>False for the player's own work, which no limit and no clean-up deletes.</summary>
    protected internal virtual bool IsCache => true;

    /// <summary>The folder's name.</summary>
    public abstract string GetRoot();

    /// <summary>In megabytes; 0 for no limit.</summary>
    public virtual int GetMaxTotalFileSize() => 0;

    /// <summary>0 for no limit.</summary>
    public virtual int GetMaxTotalFileCount() => 0;

    public void SetMaxFileCount(int c) => _maxFileCount = c;

    /// <summary>For all files together, in megabytes; 0 for the store's own limit.</summary>
    public void SetMaxFileSize(int megabytes) => _maxTotalMegabytes = megabytes;

    /// <summary>The folder that all stores lie in.</summary>
    public static string GetCacheRootDirectory()
    {
        var path = Path.Combine(Application.persistentDataPath, "Cache");
        Try(() => Directory.CreateDirectory(path));
        return path;
    }

    /// <summary>Creates the folder if possible, and returns its path.</summary>
    public string GetRootDirectory()
    {
        var path = Path.Combine(GetCacheRootDirectory(), GetRoot());
        Try(() => Directory.CreateDirectory(path));
        return path;
    }

    /// <summary>When the folder is over a limit, deletes the older half of its files.</summary>
    public virtual void Check()
    {
        if (!IsCache)
        {
            return;
        }
        var files = Files();
        var maxFiles = _maxFileCount != 0 ? _maxFileCount : GetMaxTotalFileCount();
        var maxBytes = (_maxTotalMegabytes != 0 ? _maxTotalMegabytes : GetMaxTotalFileSize()) * BytesPerMegabyte;
        if ((maxFiles < 1 || files.Length <= maxFiles) && (maxBytes <= 0 || files.Sum(file => file.Length) <= maxBytes))
        {
            return;
        }
        foreach (var file in files.OrderBy(file => file.LastWriteTimeUtc).ThenBy(file => file.Name, StringComparer.Ordinal).Take((files.Length + 1) / 2))
        {
            Debug.Log("LocalStorage delete file " + file.FullName);
            Try(file.Delete);
        }
    }

    /// <summary>The path of a file of this folder; null when there is none.</summary>
    public string? GetLocalPathIfExist(string file_name) =>
        SafePath.Combine(GetRootDirectory(), file_name) is { } path && File.Exists(path) ? path : null;

    /// <summary>Reads a file in the background.</summary>
    public FileRequest? LoadFromDisk(string file_name) => GetLocalPathIfExist(file_name) is { } path ? new FileRequest(path) : null;

    public string? LoadTextFromDisk(string file_name) => GetLocalPathIfExist(file_name) is { } path ? File.ReadAllText(path) : null;

    public FileStream? LoadFileStreamFromDisk(string file_name) => GetLocalPathIfExist(file_name) is { } path ? File.OpenRead(path) : null;

    public byte[]? LoadBytesFromDisk(string file_name) => GetLocalPathIfExist(file_name) is { } path ? File.ReadAllBytes(path) : null;

    /// <summary>Deletes files by a prefix and a pattern with * and ? for the rest of the name. If one can't be deleted, stops and returns false.</summary>
    public bool DeleteFiles(string file_pre_name, string pattern) =>
        Try(() =>
        {
            foreach (var file in FindFiles(file_pre_name + pattern))
            {
                file.Delete();
            }
        });

    /// <summary>Deletes the folder, unless it has the player's own files. It comes back empty when it is needed.</summary>
    public bool DeleteAll()
    {
        if (!IsCache)
        {
            Debug.LogWarning($"{GetRoot()} contains the player's own files and was not deleted.");
            return false;
        }
        return Try(() => Directory.Delete(GetRootDirectory(), true));
    }

    /// <summary>The files directly in the folder, sorted by name.</summary>
    private protected IEnumerable<FileInfo> FindFiles(string pattern) =>
        Files()
            .Where(file => System.IO.Enumeration.FileSystemName.MatchesSimpleExpression(pattern, file.Name, false))
            .OrderBy(file => file.Name, StringComparer.Ordinal);

    /// <summary>Empty if the folder couldn't be created.</summary>
    private FileInfo[] Files() => new DirectoryInfo(GetRootDirectory()) is { Exists: true } folder ? folder.GetFiles() : [];

    internal static bool Try(Action action)
    {
        try
        {
            action();
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Debug.LogWarning(e.Message);
            return false;
        }
    }
}
