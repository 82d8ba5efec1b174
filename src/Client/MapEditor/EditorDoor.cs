using Client.Core;
using Client.Data;
using Client.Maps;

namespace Client.MapEditor;

/// <summary>The ways into the map editor and out of it.</summary>
public static class EditorDoor
{
    public const string EditorScene = "MapEditor";

    /// <summary>The workshop, where one has come from.</summary>
    private const string Home = "MapEditorEntry";

    /// <summary>The map that is being built, tried out or not; empty for none.</summary>
    public static string EditedId => EditedMap.Current?.Id ?? "";

    /// <summary>Something would be lost if the map were left as it is.</summary>
    public static bool HasChanged => EditedMap.Current is { } edited && Write() != edited.Kept;

    /// <summary>What keeps the map from others as it is now, for the player; empty when nothing does.</summary>
    public static string WhyNotPublish => Publishing.WhyNot(Serializable.Map.FromJson(Write()));

    /// <summary>Begins a new map.</summary>
    public static void GoMapEditor(int theme_id, int mode)
    {
        EditedMap.Open(LocalMaps.NewId(), IScriptHost.Live?.AsksFor("IsUGCMap") == true);
        MapDraft.Current = new() { Theme = theme_id, Mode = (MapGameMode)mode };
        SceneMgr.LoadLevel(EditorScene);
    }

    /// <summary>Opens a map of the player's own; false when there is none of this id.</summary>
    public static bool RequestEditorLocalMap(string? id)
    {
        if (LocalMaps.Find(id, out var isGallery)?.Read(out var isEarlier) is not { } json)
        {
            return false;
        }
        var edited = EditedMap.Open(id!, isGallery);
        edited.News = isEarlier ? "The map's file was damaged. This is the last good version" : null;
        Show(edited, json);
        return true;
    }

    /// <summary>Goes on where test play has interrupted.</summary>
    public static void Return()
    {
        if (EditedMap.Current?.IsHeld == true)
        {
            SceneMgr.LoadLevel(EditorScene);
        }
        else
        {
            Show(EditedMap.CurrentOrNew(), MapObjectRoot.record_json);
        }
    }

    /// <summary>Saves the map; false when it can't be written. The editor stays open.</summary>
    public static bool Save()
    {
        if (EditedMap.Current?.Save(Write()) != true)
        {
            return false;
        }
        if (MapObjectRoot.ins is { } root)
        {
            EditedMap.Current.Settle(root);
        }
        return true;
    }

    /// <summary>Publishes the map as it is now. The editor stays open, and keeps the map on this machine too until it is left.</summary>
    public static void SettingPublish(Action<bool, string> reply)
    {
        if (EditedMap.Current is not { } edited)
        {
            reply(false, "");
            return;
        }
        Publishing.Publish(Write(), edited.Id, edited.IsGallery, false, (result, id) => reply(result == PublishResult.Done, id ?? ""));
    }

    /// <summary>Leaves without saving.</summary>
    public static void SettingQuit()
    {
        EditedMap.Close();
        SceneMgr.LoadLevel(Home);
    }

    /// <summary>Stays in the editor when the map can't be saved. An empty new map isn't kept. Without a map it does nothing.</summary>
    public static void SettingQuitAndSave()
    {
        if (EditedMap.Current is not null && (!HasChanged || Save()))
        {
            SettingQuit();
        }
    }

    /// <summary>The map as it is now. While it is tried out only what it is called can change.</summary>
    private static string Write()
    {
        if (MapObjectRoot.ins is { } root)
        {
            return root.SerializeToJson(true);
        }
        if (Serializable.Map.FromJson(MapObjectRoot.record_json) is { } map)
        {
            (map.name, map.brief) = (MapEditorStroageData.current_map_name, MapEditorStroageData.current_map_brief);
            MapObjectRoot.record_json = map.ToShortJson();
        }
        return MapObjectRoot.record_json;
    }

    private static void Show(EditedMap edited, string json)
    {
        var data = new MapEditorStroageData();
        data.ReloadJson(json);
        (edited.Document, MapObjectRoot.record_json) = (data, json);
        SceneMgr.LoadLevel(EditorScene);
    }
}
