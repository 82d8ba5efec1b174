/*
 * Lets scripts open the map editor, ask about it, and manage the maps stored on this machine.
 * Whether MapObjectRoot has an instance decides if the editor counts as open. Work on stored maps
 * goes to LocalMaps, files and folders to MapExports, and both ways of publishing share
 * PublishLocalMap. The functions for tables at the end have no effect.
 */
using Client.Core;
using Client.MapEditor;
using Client.Maps;

namespace Client.Bridge;

// The map editor, and the maps that the player has built.
public sealed partial class LuaCodeBridge
{
    [Spare] public static void MapEditorGoMapEditor(int theme_id, int mode) => EditorDoor.GoMapEditor(theme_id, mode);

    [Spare] public static bool MapEditorIsMapEditor() => MapObjectRoot.ins is not null;

    /// <summary>
    /// False outside of the editor, too, because the comparison turns a missing instance into
    /// false. The reason for a refusal is dropped.
    /// </summary>
    [Spare] public static bool MapEditorIsMapEditorAndCanGoPreview() => MapObjectRoot.ins?.CanGoStartPreview(out _) == true;

    /// <summary>Shows a message, but only in the editor.</summary>
    [Spare]
    public static void MapEditorShowTips(string? txt)
    {
        if (MapObjectRoot.ins is not null && !string.IsNullOrEmpty(txt))
        {
            UIPopMsg.Show(txt);
        }
    }

    /// <summary>
    /// Sets the name before the brief, each through its own method, and reports no result.
    /// </summary>
    [Spare]
    public static void MapEditorTrySetCurrentNameBrief(string? name, string? brief)
    {
        MapEditorTrySetCurrentName(name);
        MapEditorTrySetCurrentBrief(brief);
    }

    [Spare] public static bool MapEditorIsLocalMapExist(string? map_id) => LocalMaps.IsLocalMapExist(map_id);

    [Spare] public static bool MapEditorIsLocalMapValid(string? map_id) => LocalMaps.IsLocalMapValid(map_id);

    [Spare] public static string? MapEditorGetLocalMapBrief(string? map_id) => LocalMaps.GetLocalMapBrief(map_id);

    [Spare] public static bool MapEditorModifyLocalMapBrief(string? map_id, string? map_brief) => LocalMaps.ModifyLocalMapBrief(map_id, map_brief);

    /// <summary>
    /// Deletes nothing itself: the id goes to SwapToLocalMap, whose answer the script gets.
    /// </summary>
    [Spare] public static bool MapEditorMapRemove(string? id) => LocalMaps.SwapToLocalMap(id);

    /// <summary>
    /// A nil from the script becomes an empty text here, so LocalMaps receives no null for either
    /// value.
    /// </summary>
    [Spare] public static void MapEditorUpdateLocalMapTargetTime(string? map_id, string? time) => LocalMaps.UpdateLocalMapTargetTime(map_id ?? "", time ?? "");

    /// <summary>
    /// Takes the same path as MapEditorPublishUGC, but with both flags the other way round: false
    /// and true here, true and false there. The callback is handed on as it is, and may be null.
    /// </summary>
    [Spare] public static void MapEditorInnerPublishLocal(string? map_id, VoidFuncN<int, string?>? cb) => PublishLocalMap(map_id, cb, false, true);

    [Spare] public static void MapEditorPublishUGC(string? map_id, VoidFuncN<int, string?>? cb) => PublishLocalMap(map_id, cb, true, false);

    [Spare] public static void ClearBatchPublishInfo() => MapExports.ClearBatchPublishInfo();

    [Spare] public static void ExportBatchPublishInfo(string? localMapId, string? publishMapId) => MapExports.ExportBatchPublishInfo(localMapId, publishMapId);

    [Spare] public static string SaveMapToDir(string? mapId, string? dir, bool showWeapon) => MapExports.SaveMapToDir(mapId, dir, showWeapon);

    [Spare] public static void SaveMapJsonToDir(string? mapId, string? dir) => MapExports.SaveMapJsonToDir(mapId, dir);

    [Spare] public static void DeleteDir(string? dir) => MapExports.DeleteDir(dir);

    [Spare] public static string? ReadStringFromFile(string? fileName) => MapExports.ReadStringFromFile(fileName);

    // Tables for the developers' own tools, which players' machines don't have.

    [Spare] public static bool CreateMapCommentsTargetFile(string? fileName, List<string>? titleList) => false;

    /// <summary>
    /// Answers false without looking at the arguments, so scripts must take false as "nothing was
    /// written".
    /// </summary>
    [Spare] public static bool ExportOneMapComment(string? fileName, int index, List<string>? comments) => false;

    /// <summary>
    /// Returns nothing, so a script can't tell from the call that no table was written.
    /// </summary>
    [Spare]
    public static void ExportWeaponInfo(string? fileName, string? mapId, int row, int startColumn)
    {
    }

    [Spare]
    public static void ExportLuaMapConfig(string? excelFile, string? luaFile)
    {
    }
}
