namespace Client.MapObjects;

/// <summary>Holds the places of a level where weapons appear.</summary>
public sealed class MapWeaponSpawnPoints : ScriptBehaviour;
