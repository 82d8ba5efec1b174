using Client.Core;
using Client.MapEditor;
using Client.Maps;
using Client.Modes;

namespace Client.Bridge;

// The map editor, and the maps that the player has built.
public sealed partial class LuaCodeBridge
{
    [Spare] public static void MapEditorGoMapEditor(int theme_id, int mode) => EditorDoor.GoMapEditor(theme_id, mode);

    public static bool MapEditorRequestEditLocalMap(string? id) => EditorDoor.RequestEditorLocalMap(id);

    public static void MapEditorSettingQuit() => EditorDoor.SettingQuit();

    public static void MapEditorSettingSave(bool isUGCMap) => EditorDoor.SettingQuitAndSave();

    public static bool MapEditorHasAutoRecover() => Recovery.HasRecover();

    public static bool MapEditorHasAutoRecover_YES() => Recovery.RecoverAuto();

    public static void MapEditorHasAutoRecover_NO() => Recovery.DeleteAutoFile();

    [Spare] public static bool MapEditorIsMapEditor() => MapObjectRoot.ins is not null;

    [Spare] public static bool MapEditorIsMapEditorAndCanGoPreview() => MapObjectRoot.ins?.CanGoStartPreview(out _) == true;

    public static void MapEditorGoMapPreview(string? uuid) => MapPreviewRunner.GoMapPreview(uuid);

    /// <summary>The same with a teacher.</summary>
    public static void GoMapPreviewWithGuide(string? uuid) => MapPreviewRunner.GoMapPreviewWithGuide(uuid);

    public static string MapEditorGetCurrentMapPreviewUUID() => MapPreviewRunner.map_preview_uuid;

    /// <summary>Only the editor shows them.</summary>
    [Spare] public static void MapEditorShowTips(string? txt)
    {
        if (MapObjectRoot.ins is not null && !string.IsNullOrEmpty(txt))
        {
            UIPopMsg.Show(txt);
        }
    }

    // Name and description of the map in the editor.

    public static void MapEditorTrySetCurrentName(string? str) => MapEditorStroageData.current_map_name = str ?? "";

    public static void MapEditorTrySetCurrentBrief(string? str) => MapEditorStroageData.current_map_brief = str ?? "";

    [Spare] public static void MapEditorTrySetCurrentNameBrief(string? name, string? brief)
    {
        MapEditorTrySetCurrentName(name);
        MapEditorTrySetCurrentBrief(brief);
    }

    public static string MapEditorTyrGetCurrentEditName() => MapEditorStroageData.current_map_name;

    public static string MapEditorTryGetCurrentBrief() => MapEditorStroageData.current_map_brief;

    // The player's own maps.

    [Spare] public static bool MapEditorIsLocalMapExist(string? map_id) => LocalMaps.IsLocalMapExist(map_id);

    [Spare] public static bool MapEditorIsLocalMapValid(string? map_id) => LocalMaps.IsLocalMapValid(map_id);

    public static string? MapEditorGetLocalMapName(string? map_id) => LocalMaps.GetLocalMapName(map_id);

    [Spare] public static string? MapEditorGetLocalMapBrief(string? map_id) => LocalMaps.GetLocalMapBrief(map_id);

    public static bool MapEditorModifyLocalMapName(string? map_id, string? map_name) => LocalMaps.ModifyLocalMapName(map_id, map_name);

    [Spare] public static bool MapEditorModifyLocalMapBrief(string? map_id, string? map_brief) => LocalMaps.ModifyLocalMapBrief(map_id, map_brief);

    [Spare] public static bool MapEditorMapRemove(string? id) => LocalMaps.SwapToLocalMap(id);

    [Spare] public static void MapEditorUpdateLocalMapTargetTime(string? map_id, string? time) => LocalMaps.UpdateLocalMapTargetTime(map_id ?? "", time ?? "");

    // Giving maps to others, and getting them.

    public static void MapEditorSettingPublish(VoidFuncN<bool, string>? cb)
    {
        if (cb is not null)
        {
            EditorDoor.SettingPublish((isDone, id) => cb(isDone, id));
        }
    }

    public static void MapEditorGeneralPublishLocal(string? map_id, VoidFuncN<int, string?>? cb) => PublishLocal(map_id, cb, false, false);

    [Spare] public static void MapEditorInnerPublishLocal(string? map_id, VoidFuncN<int, string?>? cb) => PublishLocal(map_id, cb, false, true);

    [Spare] public static void MapEditorPublishUGC(string? map_id, VoidFuncN<int, string?>? cb) => PublishLocal(map_id, cb, true, false);

    public static void MapEditorRequestUploadCloudMap(string? map_id, VoidFuncString? cb) => Publishing.RequestUploadCloudMap(map_id, text => cb?.Invoke(text));

    public static void MapEditorStartDownloadToLocalMapFile(string? url, string? save_name, VoidFunc2<string, int>? cb) =>
        Publishing.StartDownloadToLocalMapFile(url, save_name, cb is null ? null : (text, status) => cb(text, status));

    [Spare] public static void ClearBatchPublishInfo() => MapExports.ClearBatchPublishInfo();

    [Spare] public static void ExportBatchPublishInfo(string? localMapId, string? publishMapId) => MapExports.ExportBatchPublishInfo(localMapId, publishMapId);

    [Spare] public static string SaveMapToDir(string? mapId, string? dir, bool showWeapon) => MapExports.SaveMapToDir(mapId, dir, showWeapon);

    [Spare] public static void SaveMapJsonToDir(string? mapId, string? dir) => MapExports.SaveMapJsonToDir(mapId, dir);

    [Spare] public static void DeleteDir(string? dir) => MapExports.DeleteDir(dir);

    [Spare] public static string? ReadStringFromFile(string? fileName) => MapExports.ReadStringFromFile(fileName);

    // Tables for the makers' own tools: there is nothing of the kind on a player's machine.

    [Spare] public static bool CreateMapCommentsTargetFile(string? fileName, List<string>? titleList) => false;

    [Spare] public static bool ExportOneMapComment(string? fileName, int index, List<string>? comments) => false;

    [Spare] public static void ExportWeaponInfo(string? fileName, string? mapId, int row, int startColumn)
    {
    }

    [Spare] public static void ExportLuaMapConfig(string? excelFile, string? luaFile)
    {
    }

    private static void PublishLocal(string? mapId, VoidFuncN<int, string?>? cb, bool isGallery, bool isOfficial)
    {
        if (cb is not null && !string.IsNullOrEmpty(mapId))
        {
            Publishing.Publish(LocalMaps.FileOf(mapId, isGallery).Read(), mapId, isGallery, isOfficial, (result, id) => cb((int)result, id));
        }
    }
}
