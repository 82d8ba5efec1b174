namespace Client.Maps;

/// <summary>A map on its way into the editor, brought up to date; and what is said about the map that is being built.</summary>
public sealed class MapEditorStroageData
{
    private static readonly LevelEdges s_usualEdges = new(-44.3f, 44.87f, -40, 39.8f);

    public static string current_map_name { get; set; } = "";

    public static string current_map_brief { get; set; } = "";

    /// <summary>Where the map ends, if it is a race or a large one.</summary>
    public static LevelEdges Edges { get; set; } = s_usualEdges;

    /// <summary>Null until one is read.</summary>
    public Serializable.Map? Map { get; private set; }

    public static void ResetEdgeBox() => Edges = s_usualEdges;

    /// <summary>A text that is no map changes nothing; a damaged one is a <see cref="FormatException"/> and changes nothing either.</summary>
    public void ReloadJson(string? json)
    {
        if (!Serializable.Map.IsMapJson(json) || Serializable.Map.FromJson(json) is not { } map)
        {
            return;
        }
        MapVersions.Renew(map);
        Map = map;
        (current_map_name, current_map_brief) = (map.name, map.brief);
        Edges = map.map_expansion?.Edges ?? (map.MapInfoMode == (int)MapGameMode.Parkour ? map.map_parkour?.Edges : null) ?? s_usualEdges;
    }

    /// <summary>One layer of a map: how much it moves with the camera, and what the editor calls it.</summary>
    public sealed class MapLayerData
    {
        public int layerIndex;
        public float moveFactorX;
        public float moveFactorY;
        public bool visible = true;
        public string name = "未命名";
    }
}
