namespace Client.Maps;

/// <summary>The kind of match that a map is made for.</summary>
public enum MapGameMode
{
    Normal = 0,
    Parkour = 1,
    /// <summary>A fight on a large map.</summary>
    Share = 2,
    Creation = 3,
}
