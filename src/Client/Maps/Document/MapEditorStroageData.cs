namespace Client.Maps;

/// <summary>Loads a map for the editor, converted to the current format. Its static members are older names for those of <see cref="MapSettings"/>.</summary>
public sealed class MapEditorStroageData
{
    public static string current_map_name
    {
        get => MapSettings.Current.Name;
        set => MapSettings.Current.Name = value;
    }

    public static string current_map_brief
    {
        get => MapSettings.Current.Brief;
        set => MapSettings.Current.Brief = value;
    }

    public static LevelEdges Edges
    {
        get => MapSettings.Current.Edges;
        set => MapSettings.Current.Edges = value;
    }

    /// <summary>Null until a map has been loaded.</summary>
    public Serializable.Map? Map { get; private set; }

    public static void ResetEdgeBox() => Edges = MapValidator.DefaultEdges;

    /// <summary>A text that is no map is ignored; a damaged one throws a <see cref="FormatException"/>. Both change nothing.</summary>
    public void ReloadJson(string? json)
    {
        if (!Serializable.Map.IsMapJson(json) || MapValidator.Read(json) is not { } map)
        {
            return;
        }
        MapVersions.AddLayers(map);
        Map = map;
        MapSettings.Current = new()
        {
            Theme = MapValidator.GetTheme(map),
            Mode = MapValidator.GetMode(map),
            Name = map.name,
            Brief = map.brief,
            Edges = map.map_expansion?.Edges ?? (map.MapInfoMode == (int)MapGameMode.Parkour ? map.map_parkour?.Edges : null) ?? MapValidator.DefaultEdges,
        };
    }

    /// <summary>One layer of a map, with its parallax factors.</summary>
    public sealed class MapLayerData
    {
        public int layerIndex;
        public float moveFactorX;
        public float moveFactorY;
        public bool visible = true;
        public string name = "未命名";

        /// <inheritdoc cref="Serializable.Record.UnknownMembers"/>
        internal string UnknownMembers { get; set; } = "";
    }
}
