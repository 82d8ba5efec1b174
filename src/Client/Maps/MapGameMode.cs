namespace Client.Maps;

/// <summary>The kind of match that a map is made for.</summary>
public enum MapGameMode
{
    Normal = 0,
    Parkour = 1,
    Share = 2,
    Creation = 3,
}
