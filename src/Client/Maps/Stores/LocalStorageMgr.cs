using Client.Data;

namespace Client.Maps;

/// <summary>Cleans up the folder of all local stores.</summary>
public static class LocalStorageMgr
{
    /// <summary>Names of folders. The maps that players build are permanent, despite the "Tmp".</summary>
    private static readonly string[] s_permanentFolders = [LocalStorageMapTmp.ins.GetRoot()];

    /// <summary>Trims the stores that the game fills by itself, deletes leftovers of crashed games, and puts the owner's id into map files' names.</summary>
    public static void CheckAll()
    {
        LocalStorageBase.Try(static () => AtomicFile.ClearLeftovers(Application.persistentDataPath, DateTime.UtcNow.AddHours(-1)));
        LocalStorageMapTmp.ins.SetOwnerIdInFileNames();
        foreach (LocalStorageBase store in new LocalStorageBase[] { LocalStorageMap.ins, LocalStorageImage.ins, LocalStorageMapCaptureImage.ins })
        {
            store.Check();
        }
    }

    /// <summary>Empties the folder, except for the player's own maps.</summary>
    public static bool DeleteCacheRootDirectory() => LocalStorageBase.Try(() =>
    {
        foreach (var entry in new DirectoryInfo(LocalStorageBase.GetCacheRootDirectory()).GetFileSystemInfos())
        {
            if (s_permanentFolders.Contains(entry.Name))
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
