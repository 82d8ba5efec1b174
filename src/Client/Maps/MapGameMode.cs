namespace Client.Maps;

/// <summary>The kind of match that a map is made for.</summary>
public enum MapGameMode
{
    Normal = 0,
    Parkour = 1,
    /// <summary>A fight on a large map.</summary>
    Share = 2,
    /// <summary>Only found in stored maps; such a map is played like a normal one.</summary>
    Creation = 3,
}
