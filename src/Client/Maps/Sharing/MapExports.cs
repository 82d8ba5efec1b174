using Client.Data;

namespace Client.Maps;

/// <summary>Takes published maps and their pictures out of the stores, for whoever works on many at once. Folders lie below the game's data.</summary>
public static class MapExports
{
    private const string Picture = "_284_160";

    private static string ResultFile => Path.Combine(LocalStorageBase.GetCacheRootDirectory(), "InnerEditorData", "map_publish_result.txt");

    public static void ClearBatchPublishInfo() => LocalStorageBase.Try(static () => WholeFile.Write(ResultFile, ""));

    /// <summary>Notes which map has become which.</summary>
    public static void ExportBatchPublishInfo(string? localMapId, string? publishMapId)
    {
        if (!string.IsNullOrEmpty(localMapId) && !string.IsNullOrEmpty(publishMapId))
        {
            LocalStorageBase.Try(() =>
            {
                Directory.CreateDirectory(Path.GetDirectoryName(ResultFile)!);
                File.AppendAllText(ResultFile, $"{localMapId}    >>>>>>>>    {publishMapId}\n");
            });
        }
    }

    /// <summary>The path of the copied picture; empty when there is none.</summary>
    public static string SaveMapToDir(string? mapId, string? dir, bool showWeapon) =>
        Copy(LocalStorageMapCaptureImage.ins, $"{mapId}{Picture}{(showWeapon ? "_weapon" : "")}.jpg", dir, mapId + ".jpg");

    public static void SaveMapJsonToDir(string? mapId, string? dir) => Copy(LocalStorageMap.ins, mapId + ".json", dir, mapId + ".json");

    public static void DeleteDir(string? dir)
    {
        if (FolderAt(dir) is { } path && Directory.Exists(path))
        {
            LocalStorageBase.Try(() => Directory.Delete(path, true));
        }
    }

    /// <summary>Null when there is no such file, or it can't be read.</summary>
    public static string? ReadStringFromFile(string? fileName)
    {
        string? text = null;
        if (FolderAt(fileName) is { } path && File.Exists(path))
        {
            LocalStorageBase.Try(() => text = File.ReadAllText(path));
        }
        return text;
    }

    private static string Copy(LocalStorageBase store, string file, string? dir, string name)
    {
        var target = FolderAt(dir) is { } folder ? SafePath.Below(folder, name) : null;
        return target is not null && store.GetLocalPathIfExist(file) is { } source
            && LocalStorageBase.Try(() => WholeFile.Write(target, File.ReadAllBytes(source))) ? target : "";
    }

    private static string? FolderAt(string? path) => string.IsNullOrEmpty(path) ? null : SafePath.Below(Application.persistentDataPath, path);
}
