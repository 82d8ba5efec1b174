using Client.Maps;

namespace Client.Data;

/// <summary>The folder that all stores lie in.</summary>
public static class LocalStorageMgr
{
    private static readonly string[] s_personal = [LocalStorageMapTmp.ins.GetRoot()];

    public static string GetCacheRootDirectory()
    {
        var path = Path.Combine(Application.persistentDataPath, "Cache");
        LocalStorageBase.Try(() => Directory.CreateDirectory(path));
        return path;
    }

    /// <summary>Trims the stores that the game fills by itself.</summary>
    public static void CheckAll()
    {
        foreach (LocalStorageBase store in new LocalStorageBase[] { LocalStorageMap.ins, LocalStorageImage.ins, LocalStorageMapCaptureImage.ins })
        {
            store.Check();
        }
        LocalStorageCustom.CheckAll();
    }

    /// <summary>Deletes everything that can be fetched or made again; the player's own maps stay.</summary>
    public static bool DeleteCacheRootDirectory() => LocalStorageBase.Try(() =>
    {
        foreach (var entry in new DirectoryInfo(GetCacheRootDirectory()).GetFileSystemInfos())
        {
            if (s_personal.Contains(entry.Name))
            {
                continue;
            }
            if (entry is DirectoryInfo folder)
            {
                folder.Delete(true);
            }
            else
            {
                entry.Delete();
            }
        }
    });
}
