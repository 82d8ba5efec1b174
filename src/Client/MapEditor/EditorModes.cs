namespace Client.MapEditor;

/// <summary>What is being placed on the map.</summary>
public enum MapEditorStep
{
    MapObject = 0,
    SpawnPoint = 1,
    WeaponSpawn = 2,
}

/// <summary>What a click on the map does.</summary>
public enum TouchBehaviour
{
    /// <summary>The pen.</summary>
    Added = 0,

    /// <summary>The eraser.</summary>
    Deleted = 1,

    /// <summary>The hand.</summary>
    Select = 2,
}

/// <summary>What the palette shows.</summary>
public enum LoadType
{
    MapObject = 0,
    Weapon = 1,
    SpawPoint = 2,
}
