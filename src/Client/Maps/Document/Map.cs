namespace Client.Maps;

public static partial class Serializable
{
    /// <summary>A whole map, as players build, share and play it.</summary>
    public sealed class Map : SerializeBase
    {
        /// <summary>The name of this member distinguishes a map from an error page.</summary>
        public bool TAG_FOR_MAP_JSON = true;
        public string version = "1.1";
        public ulong uuid;
        public ulong creator;
        public int theme = 1;
        public int background = 1;
        public List<MapLayer> layers = [];
        public List<MapBlock> blocks = [];
        public List<MapObject> objects = [];

        /// <summary>Cells that are only drawn: <see cref="colliders"/> stand in for them.</summary>
        public List<MapObject> terrain = [];

        /// <summary>Long boxes that collide and aren't drawn.</summary>
        public List<MapObject> colliders = [];
        public SpawnPoints spawn = new();
        public WeaponSpawnPoints weapon_spawn_points = new();
        public string name = "";
        public string brief = "";

        /// <summary>A <see cref="MapGameMode"/>.</summary>
        public int MapInfoMode;
        public MapParkour? map_parkour;
        public MapExpansion? map_expansion;

        /// <summary>The edges of a race or a large arena. Null for other maps, whose edges are all the same.</summary>
        public LevelEdges? Edges => map_parkour?.Edges ?? map_expansion?.Edges;

        /// <summary>How many pieces were left out for play.</summary>
        internal int OmittedPieces { get; set; }

        public bool HasContent => objects.Count + terrain.Count > 0;

        public string ToJson() => Serializable.ToJson(this);

        /// <summary>Leaves out scales of 1 and rotations of 0, which most pieces have; readers assume them.</summary>
        public string ToShortJson() => ToJson()
            .Replace(""","scale":{"x":1,"y":1,"z":1}""", "", StringComparison.Ordinal)
            .Replace(""","rotation":{"x":0,"y":0,"z":0}""", "", StringComparison.Ordinal);

        /// <summary>Null for an empty text; a <see cref="FormatException"/> describes the error in an invalid one.</summary>
        public static Map? FromJson(string? text) => ToObject<Map>(text);

        /// <summary>A quick check whether a text is a map at all.</summary>
        public static bool IsMapJson(string? text) => text?.IndexOf(nameof(TAG_FOR_MAP_JSON), StringComparison.Ordinal) > 0;
    }

    /// <summary>Maps have a list of these, which the game keeps but doesn't use.</summary>
    public sealed class MapBlock : Record
    {
        public Vector3 Position = new();
        public int TypeId;
        public int PrefabId;
    }
}
