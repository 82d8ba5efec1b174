namespace Client.MapObjects;

/// <summary>Holds the points of a level where weapons appear.</summary>
public sealed class MapWeaponSpawnPoints : ScriptBehaviour;
