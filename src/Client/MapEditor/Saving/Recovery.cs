using System.Globalization;
using Client.Data;
using Client.Maps;

namespace Client.MapEditor;

/// <summary>Restores unsaved changes of maps, for example after a crash. The scripts check whether there are any, and pass on the player's choice.</summary>
public static class Recovery
{
    /// <summary>Marks a map for the public gallery, in the ids that backups contain.</summary>
    private const string GallerySuffix = "_1";

    /// <summary>The time of the newest backup that was restored: the last seconds before the crash may be missing.</summary>
    public static string RestoredBackupTime { get; private set; } = "";

    /// <summary>Whether there are maps to restore. Damaged backups are deleted.</summary>
    public static bool HasRecover()
    {
        // The editor may have been left without closing its map, which can be restored, too.
        if (MapObjectRoot.ins is null)
        {
            EditedMap.CloseKeepingBackup();
        }
        var has = false;
        foreach (var backup in Backup.FindOrphaned())
        {
            var canRestore = backup.Read() is not null;
            has |= canRestore;
            if (canRestore || !backup.File.IsReadable)
            {
                backup.Dispose();
            }
            else
            {
                backup.Delete();
            }
        }
        if (!has && EditedMap.Current is null)
        {
            EditedMap.ForgetOpenMap();
        }
        return has;
    }

    /// <summary>Restores each map from its backup. If another version was saved later, the backup becomes a new map. False if nothing was restored.</summary>
    public static bool RecoverAuto()
    {
        var restored = false;
        foreach (var backup in Backup.FindOrphaned())
        {
            var backupTime = File.GetLastWriteTime(backup.File.Path);
            if (backup.Read() is var (json, mapId) && Restore(json, mapId, backupTime.ToUniversalTime()))
            {
                RestoredBackupTime = backupTime.ToString("HH:mm:ss", CultureInfo.InvariantCulture);
                restored = true;
                backup.Delete();
            }
            else
            {
                backup.Dispose();
            }
        }
        if (restored)
        {
            EditedMap.ForgetOpenMap();
        }
        return restored;
    }

    /// <summary>Deletes the backups, since the player doesn't want them.</summary>
    public static void DeleteAutoFile()
    {
        foreach (var backup in Backup.FindOrphaned())
        {
            backup.Delete();
        }
        EditedMap.ForgetOpenMap();
    }

    private static bool Restore(string json, string mapId, DateTime backupTime)
    {
        var isForGallery = mapId.EndsWith(GallerySuffix, StringComparison.Ordinal);
        var id = isForGallery ? mapId[..^GallerySuffix.Length] : mapId;
        var file = LocalMaps.GetFile(id, isForGallery);
        var saved = DateTime.MinValue;
        LocalStorageBase.Try(() => saved = file.Exists ? File.GetLastWriteTimeUtc(file.Path) : saved);
        if (saved > backupTime && file.Read() != json)
        {
            id = LocalMaps.NewId();
            file = LocalMaps.GetFile(id, isForGallery);
        }
        if (!file.Write(json))
        {
            return false;
        }
        LocalMaps.UpdateLocalMapTime(id);
        return true;
    }
}
