using Client.Core;
using Client.Data;
using Client.Maps;

namespace Client.MapEditor;

/// <summary>Opens and leaves the map editor, and saves and publishes its map.</summary>
public static class EditorCommands
{
    public const string EditorScene = "MapEditor";

    private const string WorkshopScene = "MapEditorEntry";

    /// <summary>The id of the map that is being built, also during test play; empty for none.</summary>
    public static string EditedId => EditedMap.Current?.Id ?? "";

    /// <summary>Whether the map has unsaved changes.</summary>
    public static bool HasChanged => EditedMap.Current is { } edited && GetCurrentJson() != edited.SavedJson;

    /// <summary>Why the map can't be published as it is now, as a text for the player; empty if it can.</summary>
    public static string PublishProblem => Publishing.GetProblem(Serializable.Map.FromJson(GetCurrentJson()));

    /// <summary>Begins a new map.</summary>
    public static void GoMapEditor(int theme_id, int mode)
    {
        EditedMap.Open(LocalMaps.NewId(), isForGallery: IScriptHost.Live?.CallBoolFunction("IsUGCMap") == true);
        MapSettings.Current = new() { Theme = theme_id, Mode = (MapGameMode)mode };
        SceneMgr.LoadLevel(EditorScene);
    }

    /// <summary>Opens one of the player's own maps; false if there is no readable one with this id.</summary>
    public static bool RequestEditorLocalMap(string? id)
    {
        if (LocalMaps.Find(id, out var isForGallery)?.Read(out var isPrevious) is not { } json)
        {
            return false;
        }
        var edited = EditedMap.Open(id!, isForGallery);
        edited.PendingMessage = isPrevious ? "The map's file was damaged. This is the last good version" : null;
        OpenEditor(edited, json);
        return true;
    }

    /// <summary>Goes back to the editor after test play. If the pieces were kept aside, they return; otherwise the map is built again.</summary>
    public static void Return()
    {
        if (EditedMap.Current?.IsSuspended == true)
        {
            SceneMgr.LoadLevel(EditorScene);
        }
        else
        {
            OpenEditor(EditedMap.CurrentOrNew(), MapObjectRoot.record_json);
        }
    }

    /// <summary>Saves the map; false when it can't be written. The editor stays open.</summary>
    public static bool Save()
    {
        if (EditedMap.Current?.Save(GetCurrentJson()) != true)
        {
            return false;
        }
        if (MapObjectRoot.ins is { } root)
        {
            EditedMap.Current.MarkAsSaved(root);
        }
        return true;
    }

    /// <summary>Publishes the map as it is now. The editor stays open, and the local map isn't saved.</summary>
    /// <param name="reply">Receives whether it succeeded, and the public id or the reason for the failure, if one is known.</param>
    public static void Publish(Action<bool, string> reply)
    {
        if (EditedMap.Current is not { } edited)
        {
            reply(false, "");
            return;
        }
        Publishing.Publish(GetCurrentJson(), edited.Id, edited.IsForGallery, isOfficial: false,
            (result, idOrReason) => reply(result == PublishResult.Done, idOrReason ?? ""));
    }

    /// <summary>Discards all changes since the last save.</summary>
    public static void LeaveWithoutSaving()
    {
        EditedMap.Close();
        SceneMgr.LoadLevel(WorkshopScene);
    }

    /// <summary>Saves any changes and leaves, but stays in the editor if they can't be saved. Without a map it does nothing.</summary>
    public static void SaveAndLeave()
    {
        if (EditedMap.Current is not null && (!HasChanged || Save()))
        {
            LeaveWithoutSaving();
        }
    }

    /// <summary>The map's JSON as it is now. During test play only its name and description can change.</summary>
    private static string GetCurrentJson()
    {
        if (MapObjectRoot.ins is { } root)
        {
            return root.SerializeToJson(mergeColliders: true);
        }
        if (Serializable.Map.FromJson(MapObjectRoot.record_json) is { } map)
        {
            (map.name, map.brief) = (MapEditorStroageData.current_map_name, MapEditorStroageData.current_map_brief);
            MapObjectRoot.record_json = map.ToShortJson();
        }
        return MapObjectRoot.record_json;
    }

    private static void OpenEditor(EditedMap edited, string json)
    {
        var data = new MapEditorStroageData();
        data.ReloadJson(json);
        (edited.Document, MapObjectRoot.record_json) = (data, json);
        SceneMgr.LoadLevel(EditorScene);
    }
}
