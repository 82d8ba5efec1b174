using System.Globalization;
using Client.Data;
using Client.Maps;

namespace Client.MapEditor;

/// <summary>Brings maps back whose editor has ended in the middle of the work. The scripts ask whether to offer it, and tell what was chosen.</summary>
public static class Recovery
{
    private const string GalleryMark = "_1";

    /// <summary>From when the newest state is that has been brought back: the game may have gone on for some seconds.</summary>
    public static string RestoredState { get; private set; } = "";

    /// <summary>There is something to bring back. What can't be read is cleared away.</summary>
    public static bool HasRecover()
    {
        if (MapObjectRoot.ins is null)
        {
            EditedMap.LetGo();
        }
        var has = false;
        foreach (var backup in Backup.LeftOver())
        {
            if (backup.Read() is not null)
            {
                has = true;
                backup.Dispose();
            }
            else
            {
                backup.Discard();
            }
        }
        if (!has && EditedMap.Current is null)
        {
            EditedMap.Forget();
        }
        return has;
    }

    /// <summary>Each map becomes what it was at the end; one that has been saved since then gets the older state beside it. False when nothing came back.</summary>
    public static bool RecoverAuto()
    {
        var restored = false;
        foreach (var backup in Backup.LeftOver())
        {
            var putDown = File.GetLastWriteTime(backup.File.Path);
            if (backup.Read() is var (json, mapId) && Restore(json, mapId, putDown.ToUniversalTime()))
            {
                RestoredState = putDown.ToString("HH:mm:ss", CultureInfo.InvariantCulture);
                restored = true;
                backup.Discard();
            }
            else
            {
                backup.Dispose();
            }
        }
        if (restored)
        {
            EditedMap.Forget();
        }
        return restored;
    }

    /// <summary>The player doesn't want them.</summary>
    public static void DeleteAutoFile()
    {
        foreach (var backup in Backup.LeftOver())
        {
            backup.Discard();
        }
        EditedMap.Forget();
    }

    private static bool Restore(string json, string mapId, DateTime putDown)
    {
        var isGallery = mapId.EndsWith(GalleryMark, StringComparison.Ordinal);
        var id = isGallery ? mapId[..^GalleryMark.Length] : mapId;
        var file = LocalMaps.FileOf(id, isGallery);
        var saved = DateTime.MinValue;
        LocalStorageBase.Try(() => saved = file.Exists ? File.GetLastWriteTimeUtc(file.Path) : saved);
        if (saved > putDown && file.Read() != json)
        {
            id = LocalMaps.NewId();
            file = LocalMaps.FileOf(id, isGallery);
        }
        if (!file.Write(json))
        {
            return false;
        }
        LocalMaps.UpdateLocalMapTime(id);
        return true;
    }
}
