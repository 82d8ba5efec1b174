namespace Client.MapEditor;

/// <summary>The kind of object that is being placed on the map.</summary>
public enum MapEditorStep
{
    MapObject = 0,
    SpawnPoint = 1,
    WeaponSpawn = 2,
}

/// <summary>The tool that handles clicks on the map.</summary>
public enum TouchBehaviour
{
    /// <summary>The pen.</summary>
    Added = 0,

    /// <summary>The eraser.</summary>
    Deleted = 1,

    /// <summary>The select tool, shown as a hand.</summary>
    Select = 2,
}

/// <summary>The content of the palette.</summary>
public enum LoadType
{
    MapObject = 0,
    Weapon = 1,
    SpawPoint = 2,
}
