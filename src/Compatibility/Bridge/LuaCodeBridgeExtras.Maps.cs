using Client.Core;
using Client.MapEditor;
using Client.Maps;

namespace Client.Bridge;

// The map editor, and the maps that the player has built.
public static partial class LuaCodeBridgeExtras
{
    public static void MapEditorGoMapEditor(int theme_id, int mode) => EditorCommands.GoMapEditor(theme_id, mode);

    public static bool MapEditorIsMapEditor() => MapObjectRoot.ins is not null;

    public static bool MapEditorIsMapEditorAndCanGoPreview() => MapObjectRoot.ins?.CanGoStartPreview(out _) == true;

    /// <summary>Shows a message, but only in the editor.</summary>
    public static void MapEditorShowTips(string? txt)
    {
        if (MapObjectRoot.ins is not null && !string.IsNullOrEmpty(txt))
        {
            UIPopMsg.Show(txt);
        }
    }

    public static void MapEditorTrySetCurrentNameBrief(string? name, string? brief)
    {
        LuaCodeBridge.MapEditorTrySetCurrentName(name);
        LuaCodeBridge.MapEditorTrySetCurrentBrief(brief);
    }

    public static bool MapEditorIsLocalMapExist(string? map_id) => LocalMaps.IsLocalMapExist(map_id);

    public static bool MapEditorIsLocalMapValid(string? map_id) => LocalMaps.IsLocalMapValid(map_id);

    public static string? MapEditorGetLocalMapBrief(string? map_id) => LocalMaps.GetLocalMapBrief(map_id);

    public static bool MapEditorModifyLocalMapBrief(string? map_id, string? map_brief) => LocalMaps.ModifyLocalMapBrief(map_id, map_brief);

    /// <summary>Moves a downloaded map to the player's own. Despite the name, it isn't lost.</summary>
    public static bool MapEditorMapRemove(string? id) => LocalMaps.SwapToLocalMap(id);

    /// <summary>Sets the time of a map's last change, in Unix seconds as text.</summary>
    public static void MapEditorUpdateLocalMapTargetTime(string? map_id, string? time) =>
        LocalMaps.UpdateLocalMapTargetTime(map_id ?? "", time ?? "");

    /// <summary>Publishes an official map, which only the operator of the server can do.</summary>
    public static void MapEditorInnerPublishLocal(string? map_id, VoidFuncN<int, string?>? cb) => LuaCodeBridge.PublishLocalMap(map_id, cb, false, true);

    /// <summary>Publishes the file that the player has saved for the public gallery.</summary>
    public static void MapEditorPublishUGC(string? map_id, VoidFuncN<int, string?>? cb) => LuaCodeBridge.PublishLocalMap(map_id, cb, true, false);

    /// <summary>Empties the file that lists the public ids of published maps.</summary>
    public static void ClearBatchPublishInfo() => MapExports.ClearBatchPublishInfo();

    public static void ExportBatchPublishInfo(string? localMapId, string? publishMapId) =>
        MapExports.ExportBatchPublishInfo(localMapId, publishMapId);

    /// <summary>Copies only the map's preview picture.</summary>
    public static string SaveMapToDir(string? mapId, string? dir, bool showWeapon) => MapExports.SaveMapToDir(mapId, dir, showWeapon);

    public static void SaveMapJsonToDir(string? mapId, string? dir) => MapExports.SaveMapJsonToDir(mapId, dir);

    public static void DeleteDir(string? dir) => MapExports.DeleteDir(dir);

    public static string? ReadStringFromFile(string? fileName) => MapExports.ReadStringFromFile(fileName);

    // These would write tables for developers' tools, which players don't have.

    public static bool CreateMapCommentsTargetFile(string? fileName, List<string>? titleList) => false;

    public static bool ExportOneMapComment(string? fileName, int index, List<string>? comments) => false;

    public static void ExportWeaponInfo(string? fileName, string? mapId, int row, int startColumn)
    {
    }

    public static void ExportLuaMapConfig(string? excelFile, string? luaFile)
    {
    }
}
