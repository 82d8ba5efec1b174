using Client.Data;

namespace Client.Maps;

/// <summary>
/// Copies published maps and their previews out of the local storage, for batch processing. Folders are relative to the game's data folder. Errors while
/// copying are passed on to the scripts; a map that isn't stored is skipped.
/// </summary>
public static class MapExports
{
    private const string PreviewSize = "_284_160";

    private static string ResultFile => Path.Combine(LocalStorageBase.GetCacheRootDirectory(), "InnerEditorData", "map_publish_result.txt");

    public static void ClearBatchPublishInfo() => AtomicFile.Write(ResultFile, "");

    /// <summary>Records the public id of a map that was published.</summary>
    public static void ExportBatchPublishInfo(string? localMapId, string? publishMapId)
    {
        if (!string.IsNullOrEmpty(localMapId) && !string.IsNullOrEmpty(publishMapId))
        {
            Directory.CreateDirectory(Path.GetDirectoryName(ResultFile)!);
            File.AppendAllText(ResultFile, $"{localMapId}    >>>>>>>>    {publishMapId}\n");
        }
    }

    /// <summary>Copies the map's preview, not the map. Returns the path of the copy; empty if there is no preview. Creates the folder even then.</summary>
    public static string SaveMapToDir(string? mapId, string? dir, bool showWeapon) =>
        Copy(LocalStorageMapCaptureImage.ins, mapId, $"{PreviewSize}{(showWeapon ? "_weapon" : "")}", ".jpg", dir);

    public static void SaveMapJsonToDir(string? mapId, string? dir) => Copy(LocalStorageMap.ins, mapId, "", ".json", dir);

    public static void DeleteDir(string? dir)
    {
        if (GetFullPath(dir) is { } path && Directory.Exists(path))
        {
            LocalStorageBase.Try(() => Directory.Delete(path, true));
        }
    }

    /// <summary>Empty when there is no such file.</summary>
    public static string ReadStringFromFile(string? fileName) => GetFullPath(fileName) is { } path && File.Exists(path) ? File.ReadAllText(path) : "";

    private static string Copy(LocalStorageBase store, string? mapId, string suffix, string extension, string? dir)
    {
        if (string.IsNullOrEmpty(mapId) || GetFullPath(dir) is not { } folder || SafePath.Combine(folder, mapId + extension) is not { } target)
        {
            return "";
        }
        Directory.CreateDirectory(folder);
        if (store.GetLocalPathIfExist(mapId + suffix + extension) is not { } source)
        {
            return "";
        }
        AtomicFile.Write(target, File.ReadAllBytes(source));
        return target;
    }

    private static string? GetFullPath(string? path) => string.IsNullOrEmpty(path) ? null : SafePath.Combine(Application.persistentDataPath, path);
}
