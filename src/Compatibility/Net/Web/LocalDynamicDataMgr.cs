using Client.Core;
using Client.Data;

namespace Client.Net;

/// <summary>Caches texts from the web for scripts, so that they can show the last one at once and then load a newer one.</summary>
public static class LocalDynamicDataMgr
{
    public static string ext = ".json";

    public static string _Root => GetRoot();

    public static void Awake() => LocalStorageBase.Try(static () => Directory.CreateDirectory(GetRoot()));

    public static string GetRoot() => Path.Combine(Application.persistentDataPath, "LocalDynamicData");

    /// <summary>Empty when there is none.</summary>
    public static string GetDataFromLocal(string? key)
    {
        var text = "";
        if (GetPath(key) is { } path && File.Exists(path))
        {
            LocalStorageBase.Try(() => text = File.ReadAllText(path));
        }
        return text;
    }

    public static void saveLocalData(string? key, string? data)
    {
        if (GetPath(key) is { } path && !string.IsNullOrEmpty(data))
        {
            LocalStorageBase.Try(() => AtomicFile.Write(path, data));
        }
    }

    public static void DeleteLocalData(string? key)
    {
        if (GetPath(key) is { } path)
        {
            LocalStorageBase.Try(() => File.Delete(path));
        }
    }

    /// <summary>Downloads a text and stores it. If that fails, the callback gets an empty text, and the stored one stays.</summary>
    public static void RequestFromUrl(string? key, string? url, VoidFuncString? cb)
    {
        if (string.IsNullOrEmpty(key) || string.IsNullOrEmpty(url) || HttpTaskMgr.ins is not { } web)
        {
            cb?.Invoke("");
            return;
        }
        web.AddTaskMulti(url, text =>
        {
            saveLocalData(key, text);
            cb?.Invoke(text);
        });
    }

    /// <summary>Passes the stored text to the callback, or downloads it first if there is none.</summary>
    public static void GetDataFromLocalOrUrl(string? key, string? url, VoidFuncString? cb)
    {
        if (GetDataFromLocal(key) is { Length: > 0 } kept)
        {
            cb?.Invoke(kept);
        }
        else
        {
            RequestFromUrl(key, url, cb);
        }
    }

    private static string? GetPath(string? key) => string.IsNullOrEmpty(key) ? null : SafePath.Combine(GetRoot(), $"./{key}{ext}");
}
