using Client.Core;
using Client.MapEditor;
using Client.Maps;
using Client.Modes;

namespace Client.Bridge;

// The map editor, and the maps that the player has built.
public sealed partial class LuaCodeBridge
{
    public static bool MapEditorRequestEditLocalMap(string? id) => EditorCommands.RequestEditorLocalMap(id);

    /// <summary>Leaves the editor without saving.</summary>
    public static void MapEditorSettingQuit() => EditorCommands.LeaveWithoutSaving();

    /// <summary>Saves the map and leaves the editor. If the map can't be saved, the editor stays open.</summary>
    /// <param name="isUGCMap">Has no effect.</param>
    public static void MapEditorSettingSave(bool isUGCMap) => EditorCommands.SaveAndLeave();

    // If the editor has ended unexpectedly, scripts ask the player whether to restore its maps, and pass on the answer.

    public static bool MapEditorHasAutoRecover() => Recovery.HasRecover();

    public static bool MapEditorHasAutoRecover_YES() => Recovery.RecoverAuto();

    public static void MapEditorHasAutoRecover_NO() => Recovery.DeleteAutoFile();

    public static void MapEditorGoMapPreview(string? uuid) => MapPreviewRunner.GoMapPreview(uuid);

    /// <summary>Like <see cref="MapEditorGoMapPreview"/>, with a tutorial.</summary>
    public static void GoMapPreviewWithGuide(string? uuid) => MapPreviewRunner.GoMapPreviewWithGuide(uuid);

    public static string MapEditorGetCurrentMapPreviewUUID() => MapPreviewRunner.map_preview_uuid;

    // Name and description of the map in the editor.

    public static void MapEditorTrySetCurrentName(string? str) => MapEditorStroageData.current_map_name = str ?? "";

    public static void MapEditorTrySetCurrentBrief(string? str) => MapEditorStroageData.current_map_brief = str ?? "";

    public static string MapEditorTyrGetCurrentEditName() => MapEditorStroageData.current_map_name;

    public static string MapEditorTryGetCurrentBrief() => MapEditorStroageData.current_map_brief;

    // The player's own maps.

    public static string? MapEditorGetLocalMapName(string? map_id) => LocalMaps.GetLocalMapName(map_id);

    public static bool MapEditorModifyLocalMapName(string? map_id, string? map_name) => LocalMaps.ModifyLocalMapName(map_id, map_name);

    // Publishing maps, and downloading them.

    public static void MapEditorSettingPublish(VoidFuncN<bool, string>? cb)
    {
        if (cb is not null)
        {
            EditorCommands.Publish((isDone, id) => cb(isDone, id));
        }
    }

    public static void MapEditorGeneralPublishLocal(string? map_id, VoidFuncN<int, string?>? cb) =>
        PublishLocalMap(map_id, cb, isForGallery: false, isOfficial: false);

    /// <summary>Stores a backup of one of the player's maps on the server, without publishing it.</summary>
    public static void MapEditorRequestUploadCloudMap(string? map_id, VoidFuncString? cb) => Publishing.RequestUploadCloudMap(map_id, text => cb?.Invoke(text));

    public static void MapEditorStartDownloadToLocalMapFile(string? url, string? save_name, VoidFunc2<string, int>? cb) =>
        Publishing.StartDownloadToLocalMapFile(url, save_name, cb is null ? null : (text, status) => cb(text, status));

    internal static void PublishLocalMap(string? mapId, VoidFuncN<int, string?>? cb, bool isForGallery, bool isOfficial)
    {
        if (cb is not null)
        {
            Publishing.Publish(LocalMaps.IsId(mapId) ? LocalMaps.GetFile(mapId, isForGallery).Read() : null, mapId!, isForGallery, isOfficial,
                (result, id) => cb((int)result, id));
        }
    }
}
