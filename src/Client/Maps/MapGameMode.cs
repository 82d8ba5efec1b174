namespace Client.Maps;

/// <summary>What a map is made for.</summary>
public enum MapGameMode
{
    Normal = 0,
    Parkour = 1,
    Share = 2,
    Creation = 3,
}
