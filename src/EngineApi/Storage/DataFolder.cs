namespace EngineApi;

/// <summary>
/// A folder for files whose names come from elsewhere. For a name that leads out of the folder, or a file that can't be used,
/// there is an error in the log, and the result is null or false. Can be used from any thread.
/// </summary>
public sealed class DataFolder(string path)
{
    public string path { get; } = path;

    /// <summary>The folder with all the player's files.</summary>
    public static DataFolder player => new(Application.persistentDataPath);

    /// <summary>The full path of a file in this folder, whether it exists or not.</summary>
    public string? GetPath(string name)
    {
        var full = SafePath.Combine(path, name);
        if (full is null)
        {
            Debug.LogError($"\"{name}\" is not a valid file name in {path}.");
        }
        return full;
    }

    /// <summary>Null, without an error in the log, if there is no such file.</summary>
    public string? ReadText(string name) => Read(name, File.ReadAllText);

    public byte[]? ReadBytes(string name) => Read(name, File.ReadAllBytes);

    public bool Write(string name, string text) => TryAccess(name, full => AtomicFile.Write(full, text));

    public bool Write(string name, byte[] bytes) => TryAccess(name, full => AtomicFile.Write(full, bytes));

    /// <summary>True when the file is gone afterwards.</summary>
    public bool Delete(string name) => TryAccess(name, static full =>
    {
        if (File.Exists(full))
        {
            File.Delete(full);
        }
    });

    private T? Read<T>(string name, Func<string, T> read) where T : class
    {
        T? result = null;
        TryAccess(name, full => result = File.Exists(full) ? read(full) : null);
        return result;
    }

    private bool TryAccess(string name, Action<string> use)
    {
        if (GetPath(name) is not { } full)
        {
            return false;
        }
        try
        {
            use(full);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Debug.LogError($"{full}: {e.Message}");
            return false;
        }
    }
}
