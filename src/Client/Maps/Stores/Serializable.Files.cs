using Client.Data;

namespace Client.Maps;

public static partial class Serializable
{
    /// <summary>Saves a map among the downloaded ones.</summary>
    public static bool SaveToFile(string file, string json) =>
        file.Length > 0 && Save(SafePath.Combine(LocalStorageMap.ins.GetRootDirectory(), file), json, "save file error  ");

    /// <summary>Reads a downloaded map from the disk; empty when there is no such file.</summary>
    public static string LoadFromFile(string file)
    {
        if (file.Length == 0)
        {
            // Despite this text, nothing is loaded.
            Debug.Log("MapEditor Runtime:   Load From file:" + file);
            return "";
        }
        var text = "";
        LocalStorageBase.Try(() => text = LocalStorageMap.ins.LoadTextFromDisk(file) ?? "");
        return text;
    }

    public static string LoadFromFileEx(string uuid) => LoadFromFile(uuid);

    public static string GetDownloadWWWUrl(string uuid) => $"{DevConfig.MapDownloadUrl}map_{uuid}.json";

    internal static bool Save(string? path, string json, string error)
    {
        try
        {
            AtomicFile.Write(path ?? throw new IOException("the path is outside the map folder"), json);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Debug.Log(error + e.Message);
            return false;
        }
    }
}
